#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "platform/display.h"

namespace platform {

// Rigid bodies on display objects. A body lives in the coordinates of its object's parent: zooming or panning whatever
// lies above never touches it. Lengths are units, speeds units a second, angles degrees (clockwise), masses, forces and
// impulses those of a world in which 160 units are a metre.

enum class BodyType { none, fixed, dynamic, kinematic };

struct CollisionFilter {
    int categoryBits = 1;
    int maskBits = 0xFFFF;
    int groupIndex = 0;
};

struct Fixture {
    double density = 1;
    double friction = 0.3;
    double bounce = 0.2;
    bool isSensor = false;
    CollisionFilter filter;

    // One of these; none = the object's present rectangle. Points are relative to the object's position.
    std::vector<Point> polygon;  // convex, either winding; without area it makes no fixture but keeps its number
    std::optional<double> radius;
    Point centre;  // of the circle
    struct Box {
        double x = 0, y = 0, halfWidth = 0, halfHeight = 0, angle = 0;
    };
    std::optional<Box> box;
    std::vector<Point> chain;  // a wall that holds from both sides
    bool isChainClosed = false;
};

class Body {
public:
    DisplayObject* object() const;
    BodyType type() const;
    void setType(BodyType type);

    bool isSensor() const;
    void setSensor(bool value);  // all fixtures
    bool isFixedRotation() const;
    void setFixedRotation(bool value);
    void setSleepingAllowed(bool value);
    void setBullet(bool value);
    bool isAwake() const;
    void setAwake(bool value);

    double linearDamping() const;
    void setLinearDamping(double value);
    double angularDamping() const;
    void setAngularDamping(double value);
    double gravityScale() const;
    void setGravityScale(double value);
    double angularVelocity() const;
    void setAngularVelocity(double degreesPerSecond);
    Point linearVelocity() const;
    void setLinearVelocity(double x, double y);

    double mass() const;
    Point massCentre() const;  // world
    void applyForce(double x, double y, double atX, double atY);
    void applyLinearImpulse(double x, double y, double atX, double atY);
    void applyTorque(double torque);
    void setFilter(const CollisionFilter& filter);

    // The object was moved by the program: the body goes there too and wakes. Display objects call it.
    void follow();

    struct State;
    State* state() const { return data.get(); }

private:
    friend class Physics;
    friend class DisplayObject;
    Body();
    ~Body();
    std::unique_ptr<State> data;
};

enum class JointKind { pivot, weld, wheel, piston, rope, distance, friction, pulley, gear, touch, fake };

// A joint dies with its bodies. Its handle stays and is then empty: reading answers 0, writing does nothing.
class Joint : public Object {
public:
    JointKind kind() const;
    bool isAlive() const;
    void removeSelf();
    DisplayObject* first() const;
    DisplayObject* second() const;

    void setMotorEnabled(bool value);
    bool isMotorEnabled() const;
    void setMotorSpeed(double value);  // pivot, wheel: degrees a second, > 0 turns the second body clockwise; piston: units
    double motorSpeed() const;
    void setMaxMotorTorque(double value);
    void setMaxMotorForce(double value);
    void setLimitEnabled(bool value);
    bool isLimitEnabled() const;
    void setLimits(double lower, double upper);  // degrees or units; kept while switched off
    double lowerLimit() const;
    double upperLimit() const;
    double jointAngle() const;
    double jointTranslation() const;
    void setSpring(double frequency, double dampingRatio);  // 0 = rigid
    double length() const;
    void setLength(double value);
    void setMaxLength(double value);
    void setMaxForce(double value);
    void setMaxTorque(double value);
    void setTarget(double x, double y);  // touch joint
    Point reactionForce() const;

    struct State;
    State* state() const { return data.get(); }

private:
    friend class Physics;
    Joint();
    ~Joint() override;
    std::unique_ptr<State> data;
};

// Contacts, one event a fixture pair, sent to the listeners of both objects and to programEvents(). Handlers may change
// speeds, sensors and damping at once; making, moving or removing bodies and joints waits by itself until the step ends.
struct CollisionEvent {
    bool hasBegun = true;  // else it ended
    DisplayObject* target = nullptr;
    DisplayObject* other = nullptr;
    int fixture = 0;       // of the target, from 0 in the order of its list
    int otherFixture = 0;
    Point at;
};
struct PreCollisionEvent {  // every step, before the contact is solved
    DisplayObject* target = nullptr;
    DisplayObject* other = nullptr;
    int fixture = 0;
    int otherFixture = 0;
    bool isEnabled = true;  // false lets the two pass through each other in this step
};

class ParticleSystem;

class Physics {
public:
    Body* addBody(DisplayObject* object, BodyType type, const std::vector<Fixture>& fixtures = {Fixture{}});
    void removeBody(DisplayObject* object);

    Ref<Joint> pivot(DisplayObject* a, DisplayObject* b, double x, double y);
    Ref<Joint> weld(DisplayObject* a, DisplayObject* b, double x, double y);
    Ref<Joint> wheel(DisplayObject* a, DisplayObject* b, double x, double y, double axisX, double axisY);
    Ref<Joint> piston(DisplayObject* a, DisplayObject* b, double x, double y, double axisX, double axisY);
    Ref<Joint> rope(DisplayObject* a, DisplayObject* b, Point offsetA = {}, Point offsetB = {});
    Ref<Joint> distance(DisplayObject* a, DisplayObject* b, Point onA, Point onB);
    Ref<Joint> friction(DisplayObject* a, DisplayObject* b, double x, double y);
    Ref<Joint> pulley(DisplayObject* a, DisplayObject* b, Point groundA, Point groundB, Point onA, Point onB, double ratio);
    Ref<Joint> gear(DisplayObject* a, DisplayObject* b, Joint* first, Joint* second, double ratio);
    Ref<Joint> touch(DisplayObject* body, double x, double y, double maxForce);
    Ref<Joint> fake(DisplayObject* a, DisplayObject* b);  // the two don't collide, nothing else

    // The world starts paused. Pausing keeps all bodies.
    void start();
    void pause();
    bool isPaused() const;
    void setGravity(double x, double y);  // metres a second squared
    double timeScale = 1;
    double numSteps = 2;  // steps of 1/120 s a tick; what is left of a fraction is carried on

    std::vector<DisplayObject*> queryRegion(double x1, double y1, double x2, double y2) const;
    struct Hit {
        DisplayObject* object;
        Point position;
        Point normal;
        double fraction;
    };
    std::vector<Hit> rayCast(Point from, Point to) const;  // everything on the way, unsorted

    Ref<ParticleSystem> createParticles(struct ParticleOptions options);

    bool isStepping() const;
    void step();  // one tick; the loop calls it
    void drawShapes(bool value);  // lays every fixture over the picture
    void removeEverything();

    struct State;
    Physics();
    ~Physics();

private:
    std::unique_ptr<State> state;
};

Physics& physics();

}  // namespace platform
