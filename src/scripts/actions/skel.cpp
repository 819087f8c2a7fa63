#include "app/model/loader/godot/physic_properties.h"
#include "lib/collections/helper.h"
#include "lib/graphics/display_ext.h"
#include "lib/screen.h"
#include "scripts/actions/tables.h"
#include "scripts/helper.h"
#include "scripts/parser.h"
#include "scripts/script_text.h"

// An animated character takes the place of a level object, and plays.
namespace scripts {

using platform::DisplayObject;
using platform::Fixture;
using platform::Point;
using platform::Ref;
using platform::Weak;

namespace {

// Kept for as long as the character stands in the level. It rests while nobody can see it.
class SkelRecord : public Kept {
public:
    SkelRecord(LevelContext& context, LevelObject& object, SkelRole& role, bool autoPath)
        : object(&object), role(&role), autoPath(autoPath) {
        frames = context.everyFrame([self = Weak<SkelRecord>(this)] {
            if (self) self->enterFrame();
        });
    }
    const Weak<LevelObject> object;
    const Ref<SkelRole> role;

    void removeSelf() override {
        frames->removeSelf();
        if (object) object->stopPathMovement();
        role->removeSelf();
    }

private:
    void enterFrame() {
        const bool isSeen = lib::checkBoxIntersection(role->contentBounds(), lib::screen::SCREEN_BOUNDS);
        if (isSeen == wasSeen) return;
        wasSeen = isSeen;
        if (isSeen) role->skel->resume();
        else role->skel->pause();
        if (!autoPath || !object) return;
        if (isSeen) object->startPathMovement();
        else object->stopPathMovement();
    }
    const bool autoPath;
    std::optional<bool> wasSeen;
    WatchRef frames;
};

// "{walk=run,run=walk}"
app::SkelAnimation::MixExceptions readExceptions(const std::string& list) {
    app::SkelAnimation::MixExceptions exceptions;
    for (const std::string& each : split(insideBraces(list), ',')) {
        std::size_t equals = each.find('=');
        if (equals != std::string::npos) exceptions[each.substr(0, equals)].insert(each.substr(equals + 1));
    }
    return exceptions;
}

class Skel : public Action {
    void run(LevelContext& context) override {
        auto* record = context.skelObjects.find<SkelRecord>(identity(*target));
        if (!record) record = replaceTarget(context);
        if (record) play(context, *record->role);
    }

    SkelRecord* replaceTarget(LevelContext& context) {
        Ref<SkelRole> role = extension.get("ext_role").object<SkelRole>();
        const bool isGiven = role;
        if (!role) role = context.host().newRole(context, text("name"), readExceptions(text("mixException")));
        if (!role) throw ScriptError("skel " + text("name") + " not exists, target=" + target->lhUniqueName);

        const Ref<DisplayObject> old = target->view;
        fit(*role, *old);
        addBody(context, *role, *old, isGiven);
        old->setVisible(false);
        if (old->body()) old->body()->setSensor(true);

        target->view = role;
        target->movePath(role);
        context.keep(context.skelObjects, platform::make<SkelRecord>(context, *target, *role, flag("autoPath")),
                     identity(*target));
        readAgain(context);
        return context.skelObjects.find<SkelRecord>(identity(*target));
    }

    // As wide as the object at most, mirrored as it is, on the same ground, just behind it.
    void fit(SkelRole& role, const DisplayObject& old) const {
        const double width = old.width() * std::abs(old.xScale()), height = old.height() * std::abs(old.yScale());
        role.skel->rotate(old.rotation());
        lib::zoomObject(role.skel, width, height, lib::Zoom::clampToWidth);
        role.skel->scale(number("scale"), number("scale"));
        role.setScale(lib::sign(old.xScale()), lib::sign(old.yScale()));
        role.setVisible(true);
        if (platform::Group* parent = old.parent()) parent->insert(parent->indexOf(&old), &role);
        role.setPosition(old.x(), old.y() + height / 2 - role.boundsInParent().height() / 2);
    }

    void addBody(LevelContext& context, SkelRole& role, const DisplayObject& old, bool isGiven) const {
        std::optional<platform::BodyType> type = app::bodyTypeNamed(text("physics"));
        if (!type || !context.host().hasPhysics()) return;
        std::optional<Fixture> first = target->firstFixture();
        Fixture material = first.value_or(Fixture());
        material.polygon.clear();
        material.radius.reset();
        material.box.reset();
        material.chain.clear();

        std::vector<Fixture> fixtures;
        auto* grids = extension.get("ext_grids").object<RoleGrids>();
        if (isGiven && grids) {
            for (const Fixture::Box& grid : grids->boxes) {
                auto carried = [&](double x, double y) {
                    return role.contentToLocal(role.skel->localToContent({x, y}));
                };
                const Point middle = carried(grid.x, grid.y), half = carried(grid.halfWidth, grid.halfHeight);
                fixtures.push_back(material);
                fixtures.back().box = {middle.x, middle.y, half.x, half.y};
            }
        } else {
            if (!first) material.isSensor = true;
            fixtures.push_back(material);
        }
        platform::Body* body = platform::physics().addBody(&role, *type, fixtures);
        if (body && !isGiven && old.body()) body->setGravityScale(old.body()->gravityScale());
    }

    // The object's scripts now listen to the character. What made it is taken out of the one that runs at once.
    void readAgain(LevelContext& context) {
        if (!context.parser) return;
        auto load = target->lhUserCustomInfo.find("onLoad");
        if (load != target->lhUserCustomInfo.end())
            load->second = withoutActions(load->second, {"skel", "place_doodle", "doodle_complete"});
        context.parser->clearSignal(*target);
        context.parser->parseAndRegister({target});
    }

    void play(LevelContext& context, SkelRole& role) const {
        const int track = static_cast<int>(number("track"));
        const std::string name = text("play"), after = text("after");
        if (name.empty()) return role.skel->clearTrack(track);
        if (role.skel->getCurrentName(track) == name) return;

        const bool loops = flag("loops");
        auto complete = [context = Weak<LevelContext>(&context), self = Ref<const Skel>(this)] {
            if (context && context->parser) parseAndRun(*context.get(), self->value("onComplete"), self->target);
        };
        auto goOn = [=, role = Weak<SkelRole>(&role)] {
            complete();
            if (role) role->playAnim(after, {loops, track, nullptr});
        };
        auto entry = after.empty() ? role.playAnim(name, {loops, track, complete})
                                   : role.playAnim(name, {false, track, goOn});
        if (entry) entry->timeScale = number("timeScale");
    }
};

}  // namespace

ActionTable skelActions() {
    return {
        {"skel",
         {text("name", "", 0, 10000), text("play", "", 0, 10000), text("after", "", 0, 10000),
          text("mixException", "", 0, 10000), number("track", 0, 0, 10000), number("timeScale", 1, 0, 10),
          number("scale", 1, 0, 100), text("physics", "none", 0, 10000), flag("loops", true), flag("autoPath", false),
          text("onComplete", "", 1, 100000)},
         makes<Skel>},
    };
}

}  // namespace scripts
