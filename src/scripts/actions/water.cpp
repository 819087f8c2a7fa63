#include "lib/assets.h"
#include "lib/collections/helper.h"
#include "lib/screen.h"
#include "platform/physics/particles.h"
#include "scripts/actions/tables.h"
#include "scripts/helper.h"
#include "scripts/pictures.h"

// Objects become strips of flowing water, or places from which water is poured.
namespace scripts {

using platform::DisplayObject;
using platform::Ref;
namespace screen = lib::screen;

namespace {

bool isSeen(const DisplayObject& object) {
    return lib::checkBoxIntersection(object.contentBounds(), screen::SCREEN_BOUNDS);
}

// ---- Flowing water: two rows of tiles. What leaves on one side comes back on the other ----

class Water : public Kept {
public:
    Water(const DisplayObject& object, int amount, int direction)
        : direction(direction), tileWidth(993 * std::abs(object.xScale())) {
        object.parent()->insert(object.parent()->indexOf(&object), view);
        const int number = std::max(amount + 3, 2);
        for (Row* row : {&back, &front}) {
            for (int i = 0; i < number; ++i) {
                Ref<platform::Rect> tile = gamePicture(lib::image(row->picture));
                tile->setScale(object.xScale(), object.yScale());
                tile->setPosition(object.x() + (i - 1) * tileWidth, object.y());
                view->insert(tile);
                row->tiles.push_back(tile);
            }
        }
        left = back.tiles.front()->x() - tileWidth / 2;
        right = back.tiles.back()->x() + tileWidth / 2;
    }
    void flow() {
        if (direction == 0 || !isSeen(*view)) return;
        for (Row* row : {&back, &front}) {
            for (const Ref<DisplayObject>& tile : row->tiles) tile->translate(row->speed * direction, 0);
            wrap(row->tiles);
        }
    }
    void removeSelf() override {
        if (frames) frames->removeSelf();
        view->removeSelf();  // it may lie in a layer that outlasts the level
    }
    WatchRef frames;

private:
    using Tiles = std::vector<Ref<DisplayObject>>;  // from left to right
    struct Row {
        const char* picture;
        double speed;  // units a frame
        Tiles tiles = {};
    };

    // The tile at the front has begun to leave: it goes behind the last one.
    void wrap(Tiles& tiles) const {
        if (direction < 0 && tiles.front()->x() - tileWidth / 2 < left) {
            tiles.front()->setX(tiles.back()->x() + tileWidth);
            std::rotate(tiles.begin(), tiles.begin() + 1, tiles.end());
        } else if (direction > 0 && tiles.back()->x() + tileWidth / 2 > right) {
            tiles.back()->setX(tiles.front()->x() - tileWidth);
            std::rotate(tiles.begin(), tiles.end() - 1, tiles.end());
        }
    }

    const Ref<platform::Group> view = platform::make<platform::Group>();
    const int direction;
    const double tileWidth;
    Row back{"/scene/game/road-31.png", 3}, front{"/scene/game/road-30.png", 6};
    double left = 0, right = 0;
};

void floodObject(LevelContext& context, Action& action) {
    const std::string key = identity(*action.target);
    DisplayObject& object = *action.target->view;
    if (context.allWater.find(key) || !object.parent()) return;
    auto water = platform::make<Water>(object, action.number("amount"), action.number("dir"));
    object.setVisible(false);
    water->frames = context.everyFrame([water = platform::Weak<Water>(water)] {
        if (water) water->flow();
    });
    context.keep(context.allWater, water, key);
}

// ---- Pools ----

class Pool : public Kept {
public:
    Pool(platform::Group& grounds, platform::Point at, double halfHeight)
        : snapshot(grounds.add<platform::Snapshot>(1.8 * screen::RW, 1.8 * screen::RH)) {
        snapshot->setPosition(at);
        snapshot->setAlpha(0.2);
        snapshot->group()->setPosition(platform::Point() - at);

        platform::ParticleGroup water{at.x, at.y, 128, halfHeight};
        water.color = {0.01f, 0.6f, 1, 0.8f};
        // A large pool has larger drops: only so many can run at once.
        const double coarseness = std::max(1.0, std::sqrt(halfHeight / finestHalfHeight));
        platform::ParticleOptions drops{"liquidParticle.png", 3 * coarseness, 5 * coarseness};
        drops.gravityScale = 0.5;
        particleSystem = snapshot->group()->add<platform::ParticleSystem>(drops);
        particleSystem->createGroup(water);
    }
    void run() {
        if (!isSeen(*snapshot)) return particleSystem->pause();
        particleSystem->resume();
        snapshot->invalidate();
    }
    void removeSelf() override {
        if (frames) frames->removeSelf();
        particleSystem->removeSelf();
        snapshot->removeSelf();
    }
    WatchRef frames;

private:
    static constexpr double finestHalfHeight = 100;
    const Ref<platform::Snapshot> snapshot;  // draws it
    Ref<platform::ParticleSystem> particleSystem;
};

class PourPool : public Action {
    void run(LevelContext& context) override {
        levels::LoaderManager* manager = context.host().levelLoader();
        if (!manager || std::exchange(isInitialized, true)) return;
        auto pool = platform::make<Pool>(*manager->grounds, target->view->position(), number("amount"));
        pool->frames = context.everyFrame([pool = platform::Weak<Pool>(pool)] {
            if (pool) pool->run();
        });
        context.keep(context.physicsParticles, pool);
    }
    bool isInitialized = false;
};

}  // namespace

ActionTable waterActions() {
    return {
        {"water",
         {number("amount", 0, -10000, 10000), number("gravity", 0.5, -10000, 10000), number("dir", 1, -1, 1)},
         does(floodObject)},
        {"waterpool", {number("amount", 1000, 1, 20000)}, makes<PourPool>},
    };
}

}  // namespace scripts
