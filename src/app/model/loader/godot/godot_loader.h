#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "app/model/loader/godot/godot_joint.h"
#include "app/model/loader/godot/godot_sprite.h"
#include "platform/display/display.h"
#include "platform/files/folder.h"

namespace app {

// Reads a level file: makes its objects, and its bodies and joints when it is started. A missing or broken file gives
// an empty loader, without a view.
class GodotLoader {
public:
    struct Options {
        platform::Folder baseDir = platform::Folder::resource;
        bool useCached = false;      // shares the decoded file with every other loader of this path
        bool ignoreInserted = false;  // builds groups that a level script would load later
        // Makes the object of a sprite record in the loader's place, or leaves it to the loader.
        std::function<platform::Ref<platform::DisplayObject>(const platform::Json& record)> onCreateSprite;
    };
    GodotLoader(const std::string& path, Options options);
    explicit GodotLoader(const std::string& path) : GodotLoader(path, Options()) {}
    GodotLoader(std::shared_ptr<const platform::Json> level, Options options);  // decoded already
    GodotLoader() = default;
    GodotLoader(const GodotLoader&) = delete;
    GodotLoader& operator=(const GodotLoader&) = delete;
    virtual ~GodotLoader() = default;

    platform::Group* view() const { return root.get(); }  // insert it where the level is to be seen
    const std::string levelFile;

    // Everything that has a name and can become a body, in the order of the file. The pointers last as the loader does.
    std::vector<std::unique_ptr<GodotSprite>> loadedSprites;
    GodotSprite* addSprite(platform::DisplayObject* view, std::string name = "");  // takes part like the file's own

    int numSprites() const;  // how many of them the file itself gave

    GodotSprite* spriteWithUniqueName(const std::string& name) const;  // the first one; nullptr when there is none
    std::vector<GodotSprite*> spritesWithTag(int tag) const;
    platform::DisplayObject* batchWithUniqueName(const std::string& name) const;  // a direct child of the view

    void createJoints();  // between bodies that exist
    void removeAllJoints();
    GodotJoint* jointWithUniqueName(const std::string& name) const;
    std::vector<GodotJoint*> jointsWithPattern(const std::string& pattern) const;
    void removeJoint(const std::string& name);

    // For levels that are not run but become part of a bigger one.
    void addPhysics(double dx, double dy);       // with bodies and joints
    void createPhysics();                        // bodies where everything stands
    void translateSprite(double dx, double dy);  // only to be seen; with the paths

    // What moves along paths does so until it is removed, also when the loader is gone.
    std::vector<platform::Ref<GodotPathFollow>> pathFollows;
    void startAllPaths();  // of those that start at launch

    void removeSelf();

    static void clearCached();

protected:
    std::vector<std::unique_ptr<GodotJoint>> allJoints;

private:
    class Builder;
    void build(const Options& options);
    void translate(platform::DisplayObject& object, double dx, double dy);  // with the path that it follows

    std::shared_ptr<const platform::Json> data;  // keeps the cache's entry alive
    platform::Ref<platform::Group> root;
    std::vector<platform::Json> allJointsData;
};

}  // namespace app
