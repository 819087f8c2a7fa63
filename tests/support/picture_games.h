#pragma once

#include "lib/ui/picker_view.h"
#include "scripts/mini_games/base.h"
#include "support/script_test.h"

// Games that show pictures of their own. Made-up ones stand in for them: outlines are dark, the pictures that fit them
// have colours.
class PictureGames : public ScriptTest {
protected:
    PictureGames() {
        lib::imageMaker() = picture;
    }
    static platform::Ref<platform::Rect> picture(const std::string& path) {
        auto ends = [&](const char* name) { return path.ends_with(name); };
        if (ends("math_picker_base.png") || ends("diban.png")) return rect(1800, 280, {0.85, 0.75, 0.6, 1});
        if (ends("card-base.png")) return rect(260, 240, {1, 0.98, 0.92, 1});
        const std::string number = path.substr(path.size() - 6, 2);
        const int kind = number[0] == '-' || !isdigit(number[0]) ? number[1] - '0' : std::stoi(number);
        const bool isOutline = path.find("/shade") != std::string::npos;
        auto shape = rect(160, 160, {0.2, 0.2, 0.25, 1});
        if (!isOutline) shape->setFillColor({kind % 3 / 2.0f, kind % 4 / 3.0f, kind % 5 / 4.0f, 1});
        static const char* const effects[] = {"sd_circle", "cross", "shape_L", "shape_T", "shape_U", "triangle",
                                              "rhombus", "capsule", "rectangle"};
        if (platform::Effect* effect = shape->fill().setEffect(effects[kind % 9]))
            app::image::setShapeSize(*effect, {160, 160}, {1, 1});
        return shape;
    }
    static platform::Ref<platform::Rect> rect(double width, double height, platform::Color color) {
        auto made = platform::make<platform::Rect>(width, height);
        made->setFillColor(color);
        return made;
    }

    static platform::Json brick(const std::string& name, platform::Point at, double width, double height,
                                const char* color) {
        platform::Json made = box(name, {{"onLoad", "prop,ext_id=1"}}, {at.x, at.y, width, height});
        made["color"] = color;
        return made;
    }
    // Inserts the level's objects as a game of this kind. All have an `ext_id`; the one named "end" ends the game.
    void play(const std::string& kind, std::vector<platform::Json> objects) {
        const std::string setUp = "prop,ext_id=MINI_GAME_END,visible=bool#false;set_level_props,script=" + kind;
        objects.push_back(box("end", {{"onLoad", setUp},
                                      {"onPlayerTrigger", "event_dispatcher,game=root,event=over"}}));
        host.game_->sigRegister("over", [this](const scripts::Properties&) { ++ends; });
        show({group("piece", objects, {{"onLoad", "level_insert_game,isUnity=true"}})});
        run("mini_game_play,context=piece", "piece");
        wait(2000);  // the strip is there and its cells have rolled in
        host.calls.take();
    }
    scripts::MiniGameBase& game() {
        return static_cast<scripts::MiniGameBase&>(*scripts::findContext(root(), "piece", level)->game.get());
    }
    // What lies in the strip, from the left.
    std::vector<platform::Ref<platform::DisplayObject>> cells() {
        return static_cast<lib::PickerView*>(game().view->child(0))->picker()->getList();
    }
    void drag(platform::DisplayObject* cell, platform::Point to) {
        const platform::Point from = cell->contentBounds().centre();
        finger.down(from.x, from.y);
        for (int i = 1; i <= 8; ++i) finger.to(from.x + (to.x - from.x) * i / 8, from.y + (to.y - from.y) * i / 8);
        finger.up();
    }

    int ends = 0;  // how often the game has told its end
};
