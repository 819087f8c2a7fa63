#pragma once

#include <memory>
#include <string>
#include <vector>

#include "lib/skeleton/animation.h"
#include "lib/skeleton/attachment_loader.h"
#include "lib/skeleton/json_entry.h"
#include "lib/skeleton/skeleton_data.h"
#include "platform/files/folder.h"

namespace lib::skeleton {

class CurveTimeline;
class PathAttachment;

// Reads the skeleton files of the animation editor. A file that is broken, or whose numbers point outside of its lists,
// throws a SkeletonError that says what was wrong; nothing is half read.
class SkeletonJson {
public:
    // Without a loader of the caller's, attachments have no images.
    explicit SkeletonJson(std::shared_ptr<AttachmentLoader> attachmentLoader = nullptr);
    virtual ~SkeletonJson() = default;

    double scale = 1;  // of every length and position

    std::shared_ptr<SkeletonData> readSkeletonDataFile(const std::string& path,
                                                       platform::Folder folder = platform::Folder::resource);
    std::shared_ptr<SkeletonData> readSkeletonData(const std::string& text);
    std::shared_ptr<SkeletonData> readSkeletonData(const platform::Json& root);

    // What the file says, as it is; null when there is no such file or it is no JSON.
    static platform::Json jsonDecode(const std::string& path, platform::Folder folder = platform::Folder::resource);

protected:
    // Turns the text of a file into its object.
    virtual platform::Json onReadData(const std::string& text) const;
    // Reads the points of everything that has some. `length` is how many numbers they make on the screen.
    virtual void readVertices(const JsonEntry& entry, VertexAttachment& attachment, int length) const;

private:
    struct LinkedMesh {
        std::shared_ptr<MeshAttachment> mesh;
        std::string skin;  // "" = the default skin
        int slot;
        std::string parent;
        bool inheritsDeform;
    };

    void readSkeleton(const JsonEntry& entry);
    void readBone(const JsonEntry& entry);
    void readSlot(const JsonEntry& entry);
    void readIkConstraint(const JsonEntry& entry);
    void readTransformConstraint(const JsonEntry& entry);
    void readPathConstraint(const JsonEntry& entry);
    void readConstraint(const JsonEntry& entry, const std::string& boneError, ConstraintData& constraint) const;
    void readSkin(const JsonEntry& entry);
    void readEvent(const std::string& name, const JsonEntry& entry);
    void linkMeshes();

    std::shared_ptr<Attachment> readAttachment(int slot, const std::string& key, const JsonEntry& entry);
    std::shared_ptr<Attachment> readRegion(const std::string& name, const std::string& path, const JsonEntry& entry);
    std::shared_ptr<Attachment> readMesh(int slot, const std::string& name, const std::string& path,
                                         const JsonEntry& entry);
    std::shared_ptr<Attachment> readPath(const std::string& name, const JsonEntry& entry);

    // An animation, in skeleton_json_animations.cpp.
    void readAnimation(const std::string& name, const JsonEntry& entry);
    void readSlotTimelines(int slot, const std::string& slotName, const JsonEntry& entry);
    void readBoneTimelines(int bone, const std::string& boneName, const JsonEntry& entry);
    void readIkTimeline(int constraint, const std::vector<JsonEntry>& frames);
    void readTransformTimeline(int constraint, const std::vector<JsonEntry>& frames);
    void readPathTimelines(int constraint, const JsonEntry& entry);
    void readDeforms(const JsonEntry& entry);
    void readDeform(int slot, const VertexAttachment& attachment, const std::vector<JsonEntry>& frames);
    void readDrawOrder(const std::vector<JsonEntry>& frames);
    std::vector<int> readOrder(const JsonEntry& frame) const;
    void readEvents(const std::vector<JsonEntry>& frames);
    // Makes a timeline of one frame for each key and lets `fill` set each of them; no keys, no timeline.
    template <class Kind, class Fill>
    void addTimeline(int target, const std::vector<JsonEntry>& frames, Fill fill);

    std::shared_ptr<AttachmentLoader> attachmentLoader;
    // Of the file that is being read.
    std::shared_ptr<SkeletonData> data;
    std::vector<LinkedMesh> linkedMeshes;
    Animation::Timelines timelines;
};

}  // namespace lib::skeleton
