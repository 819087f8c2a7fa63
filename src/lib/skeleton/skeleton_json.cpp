#include "lib/skeleton/skeleton_json.h"

#include <algorithm>
#include <cctype>
#include <set>

#include "lib/skeleton/skeleton_error.h"
#include "platform/files/files.h"
#include "platform/program/log.h"

namespace lib::skeleton {

using platform::Folder;
using platform::Json;

namespace {

constexpr int mostMeshVertices = 40000;

template <class Value>
Value choose(const JsonEntry& entry, const char* key, const std::string& absent, bool anyCase,
             std::initializer_list<std::pair<const char*, Value>> choices) {
    std::string text = entry.text(key, absent);
    auto lower = [](unsigned char c) { return static_cast<char>(std::tolower(c)); };
    if (anyCase) std::transform(text.begin(), text.end(), text.begin(), lower);
    for (const auto& [name, value] : choices)
        if (text == name) return value;
    throw SkeletonError("Unknown value of " + std::string(key) + ": " + text + " (" + entry.where() + ")");
}

template <class Index>
Index found(Index index, const char* message, const std::string& name) {
    if (index < 0) throw SkeletonError(message + name);
    return index;
}

// Only the first constraint of each order is ever applied.
void logIdleConstraints(const SkeletonData& data) {
    std::set<int> taken;
    const auto count = data.ikConstraints.size() + data.transformConstraints.size() + data.pathConstraints.size();
    auto check = [&](const auto& constraints) {
        for (const auto& constraint : constraints)
            if (constraint->order < 0 || constraint->order >= static_cast<int>(count) ||
                !taken.insert(constraint->order).second)
                platform::log("Skeleton: constraint without an order of its own is not applied: " + constraint->name);
    };
    check(data.ikConstraints);
    check(data.transformConstraints);
    check(data.pathConstraints);
}

}  // namespace

SkeletonJson::SkeletonJson(std::shared_ptr<AttachmentLoader> loader)
    : attachmentLoader(loader ? std::move(loader) : std::make_shared<AttachmentLoader>()) {}

Json SkeletonJson::onReadData(const std::string& text) const {
    platform::DecodedJson decoded = platform::decodeJson(text);
    return decoded.value ? std::move(*decoded.value) : Json();
}

Json SkeletonJson::jsonDecode(const std::string& path, Folder folder) {
    platform::DecodedJson decoded = platform::decodeJson(platform::files::read(path, folder).value_or(""));
    return decoded.value ? std::move(*decoded.value) : Json();
}

std::shared_ptr<SkeletonData> SkeletonJson::readSkeletonDataFile(const std::string& path, Folder folder) {
    return readSkeletonData(platform::files::read(path, folder).value_or(""));
}

std::shared_ptr<SkeletonData> SkeletonJson::readSkeletonData(const std::string& text) {
    Json root = onReadData(text);
    if (!root.is_object()) throw SkeletonError("Invalid JSON: " + text.substr(0, 1000));
    return readSkeletonData(root);
}

std::shared_ptr<SkeletonData> SkeletonJson::readSkeletonData(const Json& json) {
    if (!json.is_object()) throw SkeletonError("Invalid JSON: " + json.dump().substr(0, 1000));
    JsonEntry root(json, "skeleton file");
    data = std::make_shared<SkeletonData>();
    linkedMeshes.clear();

    if (root.has("skeleton")) readSkeleton(root.object("skeleton"));
    if (!root.has("bones")) throw SkeletonError("Missing value: bones (skeleton file)");
    for (const JsonEntry& entry : root.list("bones")) readBone(entry);
    for (const JsonEntry& entry : root.list("slots")) readSlot(entry);
    for (const JsonEntry& entry : root.list("ik")) readIkConstraint(entry);
    for (const JsonEntry& entry : root.list("transform")) readTransformConstraint(entry);
    for (const JsonEntry& entry : root.list("path")) readPathConstraint(entry);
    logIdleConstraints(*data);
    for (const JsonEntry& entry : root.list("skins")) readSkin(entry);
    linkMeshes();
    for (const auto& [name, entry] : root.object("events").members()) readEvent(name, entry);
    for (const auto& [name, entry] : root.object("animations").members()) readAnimation(name, entry);
    return std::move(data);
}

void SkeletonJson::readSkeleton(const JsonEntry& entry) {
    data->hash = entry.text("hash", "");
    data->x = entry.number("x", 0);
    data->y = entry.number("y", 0);
    data->width = entry.number("width", 0);
    data->height = entry.number("height", 0);
    data->fps = entry.number("fps", 0);
    data->imagesPath = entry.text("images", "");
    data->config = entry.text("config", "");
    // The editor writes its version under its own name: the one text whose key is none of the known ones.
    static const std::set<std::string> known{"hash", "images", "audio", "config"};
    for (const auto& [key, text] : entry.textMembers())
        if (!known.contains(key)) data->version = text;
}

void SkeletonJson::readBone(const JsonEntry& entry) {
    auto bone = std::make_shared<BoneData>();
    bone->index = static_cast<int>(data->bones.size());
    bone->name = entry.text("name");
    if (entry.has("parent")) {
        std::string parent = entry.text("parent");
        bone->parent = found(data->findBoneIndex(parent), "Parent bone not found: ", parent);
    }
    bone->length = entry.number("length", 0) * scale;
    bone->setup.x = entry.number("x", 0) * scale;
    bone->setup.y = entry.number("y", 0) * scale;
    bone->setup.rotation = entry.number("rotation", 0);
    bone->setup.scaleX = entry.number("scaleX", 1);
    bone->setup.scaleY = entry.number("scaleY", 1);
    bone->setup.shearX = entry.number("shearX", 0);
    bone->setup.shearY = entry.number("shearY", 0);
    bone->transformMode =
        choose<TransformMode>(entry, "transform", "normal", false,
                              {{"normal", TransformMode::normal},
                               {"onlyTranslation", TransformMode::onlyTranslation},
                               {"noRotationOrReflection", TransformMode::noRotationOrReflection},
                               {"noScale", TransformMode::noScale},
                               {"noScaleOrReflection", TransformMode::noScaleOrReflection}});
    bone->isSkinRequired = entry.flag("skin", false);
    data->bones.push_back(bone);
}

void SkeletonJson::readSlot(const JsonEntry& entry) {
    auto slot = std::make_shared<SlotData>();
    slot->index = static_cast<int>(data->slots.size());
    slot->name = entry.text("name");
    std::string bone = entry.text("bone");
    slot->bone = found(data->findBoneIndex(bone), "Slot bone not found: ", bone);
    slot->color = entry.color("color", {});
    if (entry.has("dark")) slot->darkColor = entry.darkColor("dark");
    slot->attachmentName = entry.text("attachment", "");
    slot->blendMode = choose<BlendMode>(entry, "blend", "normal", false,
                                        {{"normal", BlendMode::normal},
                                         {"additive", BlendMode::additive},
                                         {"multiply", BlendMode::multiply},
                                         {"screen", BlendMode::screen}});
    data->slotNameIndices[slot->name] = slot->index;
    data->slots.push_back(slot);
}

void SkeletonJson::readConstraint(const JsonEntry& entry, const std::string& boneError,
                                  ConstraintData& constraint) const {
    constraint.name = entry.text("name");
    constraint.order = entry.whole("order", 0);
    constraint.isSkinRequired = entry.flag("skin", false);
    for (const std::string& bone : entry.texts("bones"))
        constraint.bones.push_back(found(data->findBoneIndex(bone), boneError.c_str(), bone));
    if (constraint.bones.empty()) throw SkeletonError("Missing value: bones (" + constraint.name + ")");
}

void SkeletonJson::readIkConstraint(const JsonEntry& entry) {
    auto constraint = std::make_shared<IkConstraintData>();
    readConstraint(entry, "IK bone not found: ", *constraint);
    std::string target = entry.text("target");
    constraint->target = found(data->findBoneIndex(target), "Target bone not found: ", target);
    constraint->setup.mix = entry.number("mix", 1);
    constraint->setup.softness = entry.number("softness", 0) * scale;
    const Json* bend = entry.find("bendPositive");
    constraint->setup.bendDirection = !bend || *bend == true ? 1 : -1;
    constraint->setup.compress = entry.flag("compress", false);
    constraint->setup.stretch = entry.flag("stretch", false);
    constraint->isUniform = entry.flag("uniform", false);
    data->ikConstraints.push_back(constraint);
}

void SkeletonJson::readTransformConstraint(const JsonEntry& entry) {
    auto constraint = std::make_shared<TransformConstraintData>();
    readConstraint(entry, "Transform constraint bone not found: ", *constraint);
    std::string target = entry.text("target");
    constraint->target = found(data->findBoneIndex(target), "Transform constraint target bone not found: ", target);
    constraint->isLocal = entry.flag("local", false);
    constraint->isRelative = entry.flag("relative", false);
    constraint->offsetRotation = entry.number("rotation", 0);
    constraint->offsetX = entry.number("x", 0) * scale;
    constraint->offsetY = entry.number("y", 0) * scale;
    constraint->offsetScaleX = entry.number("scaleX", 0);
    constraint->offsetScaleY = entry.number("scaleY", 0);
    constraint->offsetShearY = entry.number("shearY", 0);
    constraint->setup.rotate = entry.number("rotateMix", 1);
    constraint->setup.translate = entry.number("translateMix", 1);
    constraint->setup.scale = entry.number("scaleMix", 1);
    constraint->setup.shear = entry.number("shearMix", 1);
    data->transformConstraints.push_back(constraint);
}

void SkeletonJson::readPathConstraint(const JsonEntry& entry) {
    auto constraint = std::make_shared<PathConstraintData>();
    readConstraint(entry, "Path constraint bone not found: ", *constraint);
    std::string target = entry.text("target");
    const SlotData* slot = data->findSlot(target);
    if (!slot) throw SkeletonError("Path target slot not found: " + target);
    constraint->target = slot->index;
    constraint->positionMode =
        choose<PositionMode>(entry, "positionMode", "percent", true,
                             {{"fixed", PositionMode::fixed}, {"percent", PositionMode::percent}});
    constraint->spacingMode = choose<SpacingMode>(
        entry, "spacingMode", "length", true,
        {{"length", SpacingMode::length}, {"fixed", SpacingMode::fixed}, {"percent", SpacingMode::percent}});
    constraint->rotateMode = choose<RotateMode>(
        entry, "rotateMode", "tangent", true,
        {{"tangent", RotateMode::tangent}, {"chain", RotateMode::chain}, {"chainscale", RotateMode::chainScale}});
    constraint->offsetRotation = entry.number("rotation", 0);
    constraint->setup.position =
        entry.number("position", 0) * (constraint->positionMode == PositionMode::fixed ? scale : 1);
    constraint->setup.spacing =
        entry.number("spacing", 0) * (constraint->spacingMode == SpacingMode::percent ? 1 : scale);
    constraint->setup.rotateMix = entry.number("rotateMix", 1);
    constraint->setup.translateMix = entry.number("translateMix", 1);
    data->pathConstraints.push_back(constraint);
}

void SkeletonJson::readSkin(const JsonEntry& entry) {
    auto skin = std::make_shared<Skin>(entry.text("name"));
    for (const std::string& bone : entry.texts("bones"))
        skin->bones.push_back(found(data->findBoneIndex(bone), "Skin bone not found:  ", bone));

    auto list = [&](const char* key, const char* kind, auto find) {
        for (const std::string& name : entry.texts(key)) {
            const ConstraintData* constraint = find(name);
            if (!constraint) throw SkeletonError("Skin " + std::string(kind) + " constraint not found:  " + name);
            skin->constraints.push_back(constraint);
        }
    };
    list("ik", "IK", [this](const std::string& name) { return data->findIkConstraint(name); });
    list("transform", "transform", [this](const std::string& name) { return data->findTransformConstraint(name); });
    list("path", "path", [this](const std::string& name) { return data->findPathConstraint(name); });

    if (!entry.has("attachments")) throw SkeletonError("Missing value: attachments (" + skin->name + ")");
    for (const auto& [slotName, attachments] : entry.object("attachments").members()) {
        int slot = data->findSlotIndex(slotName);
        if (slot < 0) {
            platform::log("Skeleton: skin " + skin->name + " has attachments for an unknown slot: " + slotName);
            continue;
        }
        for (const auto& [key, attachment] : attachments.members())
            if (auto made = readAttachment(slot, key, attachment)) skin->setAttachment(slot, key, std::move(made));
    }
    data->skins.push_back(skin);
    if (skin->name == "default") data->defaultSkin = skin;
}

std::shared_ptr<Attachment> SkeletonJson::readAttachment(int slot, const std::string& key, const JsonEntry& entry) {
    std::string name = entry.text("name", key);
    std::string type = entry.text("type", "region");
    std::string path = entry.text("path", name);
    std::shared_ptr<Attachment> attachment;
    if (type == "region") {
        attachment = readRegion(name, path, entry);
    } else if (type == "mesh" || type == "linkedmesh") {
        attachment = readMesh(slot, name, path, entry);
    } else if (type == "path") {
        attachment = readPath(name, entry);
    } else if (type == "boundingbox") {
        auto box = attachmentLoader->newBoundingBoxAttachment(name);
        if (box) readVertices(entry, *box, entry.count("vertexCount") * 2);
        attachment = box;
    } else if (type == "point") {
        auto point = attachmentLoader->newPointAttachment(name);
        if (point) {
            point->x = entry.number("x", 0) * scale;
            point->y = entry.number("y", 0) * scale;
            point->rotation = entry.number("rotation", 0);
        }
        attachment = point;
    } else if (type == "clipping") {
        const int end = entry.has("end") ? data->findSlotIndex(entry.text("end")) : -1;
        if (entry.has("end") && end < 0) throw SkeletonError("Clipping end slot not found: " + entry.text("end"));
        auto clipping = attachmentLoader->newClippingAttachment(name);
        if (clipping) {
            clipping->endSlot = end;
            readVertices(entry, *clipping, entry.count("vertexCount") * 2);
        }
        attachment = clipping;
    } else {
        throw SkeletonError("Unknown attachment type: " + type + " (" + name + ")");
    }
    if (attachment) attachment->color = entry.color("color", {});
    return attachment;
}

std::shared_ptr<Attachment> SkeletonJson::readRegion(const std::string& name, const std::string& path,
                                                     const JsonEntry& entry) {
    auto region = attachmentLoader->newRegionAttachment(name, path);
    if (!region) return nullptr;
    region->path = path;
    region->x = entry.number("x", 0) * scale;
    region->y = entry.number("y", 0) * scale;
    region->scaleX = entry.number("scaleX", 1);
    region->scaleY = entry.number("scaleY", 1);
    region->rotation = entry.number("rotation", 0);
    region->width = entry.number("width") * scale;
    region->height = entry.number("height") * scale;
    region->updateOffset();
    return region;
}

std::shared_ptr<Attachment> SkeletonJson::readMesh(int slot, const std::string& name, const std::string& path,
                                                   const JsonEntry& entry) {
    auto mesh = attachmentLoader->newMeshAttachment(name, path);
    if (!mesh) return nullptr;
    mesh->path = path;
    mesh->width = entry.number("width", 0) * scale;
    mesh->height = entry.number("height", 0) * scale;
    if (entry.has("parent")) {
        linkedMeshes.push_back(
            {mesh, entry.text("skin", ""), slot, entry.text("parent"), entry.flag("deform", true)});
        return mesh;
    }
    mesh->uvs = entry.numbers("uvs");
    int count = static_cast<int>(mesh->uvs.size());
    if (count % 2 != 0 || count / 2 > mostMeshVertices) throw SkeletonError("Invalid number of vertices: " + name);
    readVertices(entry, *mesh, count);
    for (double vertex : entry.numbers("triangles")) {
        if (!(vertex >= 0 && vertex < count / 2)) throw SkeletonError("Triangle vertex out of range: " + name);
        mesh->triangles.push_back(static_cast<std::uint16_t>(vertex));
    }
    if (mesh->triangles.size() % 3 != 0) throw SkeletonError("Incomplete triangle: " + name);
    mesh->hullLength = std::clamp(entry.whole("hull", 0), 0, count / 2) * 2;
    return mesh;
}

std::shared_ptr<Attachment> SkeletonJson::readPath(const std::string& name, const JsonEntry& entry) {
    auto path = attachmentLoader->newPathAttachment(name);
    if (!path) return nullptr;
    path->isClosed = entry.flag("closed", false);
    path->hasConstantSpeed = entry.flag("constantSpeed", true);
    int vertexCount = entry.count("vertexCount");
    readVertices(entry, *path, vertexCount * 2);
    path->lengths = entry.numbers("lengths");
    path->lengths.resize(vertexCount / 3);
    for (double& length : path->lengths) length *= scale;
    return path;
}

void SkeletonJson::readVertices(const JsonEntry& entry, VertexAttachment& attachment, int length) const {
    attachment.worldVerticesLength = length;
    std::vector<double> numbers = entry.numbers("vertices");
    if (static_cast<int>(numbers.size()) == length) {
        for (double& number : numbers) number *= scale;
        attachment.vertices = std::move(numbers);
        return;
    }
    auto fail = [&](const char* what) { throw SkeletonError(what + attachment.name); };
    int vertices = 0;
    for (std::size_t at = 0; at < numbers.size(); ++vertices) {
        double boneCount = numbers[at++];
        if (!(boneCount >= 0) || boneCount * 4 > static_cast<double>(numbers.size() - at))
            fail("Incomplete vertex weights: ");
        attachment.bones.push_back(static_cast<int>(boneCount));
        for (int left = static_cast<int>(boneCount); left > 0; --left, at += 4) {
            if (!(numbers[at] >= 0 && numbers[at] < static_cast<double>(data->bones.size())))
                fail("Vertex bone out of range: ");
            attachment.bones.push_back(static_cast<int>(numbers[at]));
            attachment.vertices.insert(attachment.vertices.end(),
                                       {numbers[at + 1] * scale, numbers[at + 2] * scale, numbers[at + 3]});
        }
    }
    if (vertices != length / 2) fail("Invalid number of vertices: ");
}

void SkeletonJson::linkMeshes() {
    for (const LinkedMesh& link : linkedMeshes) {
        auto skin = link.skin.empty() ? data->defaultSkin : data->findSkin(link.skin);
        if (!skin) throw SkeletonError("Skin not found: " + link.skin);
        const Attachment* parent = skin->getAttachment(link.slot, link.parent);
        if (!parent || parent->type != AttachmentType::mesh)
            throw SkeletonError("Parent mesh not found: " + link.parent);
        link.mesh->linkTo(static_cast<const MeshAttachment&>(*parent), link.inheritsDeform);
    }
    linkedMeshes.clear();
}

void SkeletonJson::readEvent(const std::string& name, const JsonEntry& entry) {
    auto event = std::make_shared<EventData>();
    event->name = name;
    event->intValue = entry.whole("int", 0);
    event->floatValue = entry.number("float", 0);
    event->stringValue = entry.text("string", "");
    event->audioPath = entry.text("audio", "");
    if (!event->audioPath.empty()) {
        event->volume = entry.number("volume", 1);
        event->balance = entry.number("balance", 0);
    }
    data->events.push_back(event);
}

}  // namespace lib::skeleton
