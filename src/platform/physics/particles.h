#pragma once

#include <memory>
#include <string>
#include <vector>

#include "platform/basics/color.h"
#include "platform/physics/physics.h"

namespace platform {

// Water: many small drops that push and pull each other, run off the bodies of the physics world and push them. The
// system is one display object that draws a picture for each drop; its drops live in the coordinates of its parent,
// which must be those of the bodies. Removing it, or everything in the world, removes the drops.
struct ParticleOptions {
    std::string image;      // in the resource folder
    double radius = 8;       // of a drop
    double imageRadius = 12;
    double density = 1;
    double gravityScale = 1;
    double edge = 0, edgeLight = 0.7;  // a light edge around the water: its width, and how near it comes to white
};

// A box filled with drops.
struct ParticleGroup {
    double x = 0, y = 0, halfWidth = 0, halfHeight = 0, angle = 0;
    Color color;
    double lifetime = 0;          // seconds; 0 = for ever
    bool isTensile = true;        // keeps together by surface pull, else it sprays
    bool tellsContacts = false;   // sends ParticleCollisionEvents to what its drops touch
    int most = 0;                 // drops; a larger box has them farther apart. 0 = as close as they rest
};

// A drop began or ceased to touch a fixture; sent to the fixture's object. Sensors are told too.
struct ParticleCollisionEvent {
    bool hasBegun = true;
    DisplayObject* target = nullptr;
    int fixture = 0;  // from 0 in the order of its list
    Point at;
    class ParticleSystem* system = nullptr;
};

class ParticleSystem : public DisplayObject {
public:
    explicit ParticleSystem(ParticleOptions options);

    void createGroup(const ParticleGroup& group);
    // Destroys the drops whose middle lies in the box, and answers how many there were.
    int destroyInBox(double x, double y, double halfWidth, double halfHeight, double angle = 0);
    int count() const;
    std::vector<Point> positions() const;

    void pause();  // the drops stand still, bodies run on
    void resume();

    void paint(Painter& painter) override;
    bool hits(Point local) const override { return false; }

protected:
    ~ParticleSystem() override;
    void onRemove() override;
    Bounds measure() const override;

private:
    friend class Physics;
    void paintDrops(Painter& painter, double radius, double light);
    void step(double seconds);  // one step of the world
    void forget(Body* body);    // it is about to go
    struct State;
    std::unique_ptr<State> state;
};

}  // namespace platform
