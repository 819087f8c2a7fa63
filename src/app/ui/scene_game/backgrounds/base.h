#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "app/model/loader/godot/godot_loader.h"
#include "app/ui/scene_game/backgrounds/moving_background.h"
#include "platform/display/shapes.h"

namespace lib {
class Camera;
}

namespace app::backgrounds {

// An info string by its entries: "skel,name=bird;has_animation" gives {skel: {name: bird}, has_animation: {}}.
using CustomInfo = std::map<std::string, std::map<std::string, std::string>>;
CustomInfo decodeCustomInfo(const std::string& text);

// A landscape from a level file: a backdrop, and before it layers that pass by. The level is drawn for a screen of 4:3;
// it covers any other.
//
// What moves is told by the "onLoad" of a record's custom info. On a layer it is "bg,speed1=0.5,speed2=0.1,direction=-1";
// a sprite with "skel,name=bird,scale=0.5,play=fly,loop=false" or "animation,path=assets/...,sequence=turn,play=1" gives
// its place to that.
class Base : public MovingBackground {
public:
    // Makes a landscape of this kind in the parent. A blurred one stands still until somebody calls update().
    template <class Kind = Base>
    static std::unique_ptr<Kind> create(platform::Group* parent, const std::string& sceneName = "", bool blur = false) {
        auto made = std::make_unique<Kind>();
        made->build(parent, sceneName, blur);
        return made;
    }
    Base();
    ~Base() override;
    bool isTheSameScene(const BenchTheme& theme) const override;
    void loadAhead(const std::string& sceneName) const;  // its pictures, before it is made

    struct Layer {
        platform::Ref<platform::Group> group;
        double speed1 = 0;    // by itself, units a frame
        double speed2 = 0.1;  // how much of a camera's way it makes
        int direction = -1;   // -1 = to the left
        CustomInfo custom;
    };
    std::vector<Layer> groupList;
    static const Layer* getGroupThatHasAnimation(const std::vector<Layer>& layers);  // the first one; nullptr: none

    // From now on the layers follow the camera sideways, as "background0", "background1"...
    void addToCamera(lib::Camera& camera) const;
    void update();  // draws a blurred landscape again

    // Something alive in the landscape.
    class Creature : public platform::Group {
    public:
        void startPathMovement();  // along its path, if it has one
        void stopPathMovement();
        platform::Ref<GodotPathFollow> pathFollow;
    };
    std::vector<platform::Ref<Creature>> skelObjects;

protected:
    // The steps, in their order.
    virtual std::string getDataPath(const std::string& sceneName) const;
    virtual std::shared_ptr<const platform::Json> getData(const std::string& path) const;  // a level with a "layout"
    virtual std::vector<Layer> parse(platform::Group& root, const platform::Json& level) const;
    virtual void init(std::vector<Layer>& layers) {}
    virtual void createEndlessMoving(const std::vector<Layer>& layers);
    virtual void createBlur(platform::Group& root, platform::Group& parent);  // shows the root in its stead

private:
    void build(platform::Group* parent, const std::string& sceneName, bool blur);
    platform::Ref<platform::DisplayObject> newMovingSprite(const platform::Json& record);
    platform::Ref<platform::DisplayObject> newCreature(const platform::Json& record);

    std::string bgJsonName;
    platform::Ref<platform::Group> background;
    platform::Ref<platform::Rect> renderTarget;  // only with blur: what is seen
    platform::Ref<platform::Group> unseen;       // and where the landscape itself lies
};

// The desert, whatever scene is asked for.
class Bkg : public Base {
protected:
    std::string getDataPath(const std::string& sceneName) const override;
};

}  // namespace app::backgrounds
