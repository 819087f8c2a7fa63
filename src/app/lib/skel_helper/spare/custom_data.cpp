#include "app/lib/skel_helper/spare/custom_data.h"

#include <sstream>

#include "lib/collections/data_manager.h"
#include "lib/skeleton/skeleton_error.h"

namespace app {

using namespace lib::skeleton;
using platform::Folder;
using platform::Json;
using platform::Point;

namespace {

std::vector<std::string> cut(const std::string& text, char at) {
    std::vector<std::string> pieces;
    std::istringstream stream(text);
    for (std::string piece; std::getline(stream, piece, at);) pieces.push_back(piece);
    return pieces;
}

std::vector<std::string> valueOf(const std::string& key, const std::string& text) {
    if (key != "attach" && key != "link" && key != "eye") return {text};
    return cut(text, text.find(',') != std::string::npos ? ',' : '_');
}

// Only what a slot can show: the copy follows the same deform keys.
std::shared_ptr<Attachment> copyOf(const Attachment& attachment) {
    if (attachment.type == AttachmentType::region)
        return std::make_shared<RegionAttachment>(static_cast<const RegionAttachment&>(attachment));
    if (attachment.type == AttachmentType::mesh)
        return std::make_shared<MeshAttachment>(static_cast<const MeshAttachment&>(attachment));
    return nullptr;
}

// Nothing where there is no such member, or no object.
const Json& memberOf(const Json& object, const std::string& key) {
    static const Json nothing;
    const auto found = object.find(key);
    return found == object.end() ? nothing : *found;
}

std::string textOf(const Json& value) { return value.is_string() ? value.get<std::string>() : ""; }
double numberOf(const Json& value) { return value.is_number() ? value.get<double>() : 0; }

}  // namespace

CustomData::CustomData(const std::string& slotName) : slotName(slotName) {
    const std::vector<std::string> parts = cut(slotName, ';');
    if (parts.empty()) return;
    name = parts.front();
    for (const std::string& part : parts) {
        const std::vector<std::string> pair = cut(part, '=');
        if (pair.size() >= 2 && !pair[0].empty() && !pair[1].empty()) values[pair[0]] = valueOf(pair[0], pair[1]);
    }
}

std::string CustomData::get(const std::string& key) const {
    const auto found = values.find(key);
    return found == values.end() || found->second.empty() ? "" : found->second.front();
}

std::string getConfigValue(const std::string& key, const CustomData& record, const CustomData& root) {
    for (const CustomData* data : {&record, &root}) {
        if (std::string value = data->get(key); !value.empty()) return value;
        if (key == "material" && !data->get("m").empty()) return data->get("m");
    }
    return "";
}

// ---- Layers ----

SkelJsonImporter::SkelJsonImporter(const std::string& jsonFile, const std::string& images, Folder baseDir)
    : imagesDir(images), baseDir(baseDir) {
    if (imagesDir.empty()) {
        const std::string end = "export/psd.json";
        imagesDir = (jsonFile.ends_with(end) ? jsonFile.substr(0, jsonFile.size() - end.size()) : jsonFile) + "images/";
    }
    const std::optional<Json> file = lib::Data::loadJson(jsonFile, baseDir);
    if (!file || !file->is_object()) return;

    const Json& config = memberOf(memberOf(*file, "skeleton"), "config");
    hasRootConfig = config.is_null() || config.is_string();
    rootConfig = CustomData(textOf(config));

    const Json& skins = memberOf(*file, "skins");
    const bool isList = skins.is_array() && !skins.empty();
    const Json& skin = isList ? memberOf(skins.front(), "attachments") : memberOf(skins, "default");
    for (const Json& slot : memberOf(*file, "slots")) {
        const std::string slotName = textOf(memberOf(slot, "name")), attachment = textOf(memberOf(slot, "attachment"));
        if (attachment.empty()) continue;
        Layer& layer = attachments.emplace_back(slotName);
        layer.attachment = attachment;
        const Json& record = memberOf(memberOf(skin, slotName), attachment);
        layer.x = numberOf(memberOf(record, "x"));
        layer.y = -numberOf(memberOf(record, "y"));
    }
}

void SkelJsonImporter::eachAttachment(
    const std::function<void(const std::string&, Folder, const Layer&)>& call) const {
    for (const Layer& layer : attachments) {
        const std::string image = layer.get("image");
        call(imagesDir + (image.empty() ? layer.attachment : image) + ".png", baseDir, layer);
    }
}

std::string SkelJsonImporter::getConfigValue(const std::string& key, const CustomData& record) const {
    return app::getConfigValue(key, record, rootConfig);
}

// ---- A skeleton's settings ----

SkelSettings::SkelSettings(SkeletonExt& skeleton, const SkelJsonImporter* layers) : skeleton(skeleton) {
    rootConfig = layers && layers->hasRootConfig ? layers->rootConfig : CustomData(skeleton.data->config);
    for (Slot& slot : skeleton.slots) {
        if (layers && !slot.attachment) continue;
        std::string name = slot.data->name;
        if (layers)
            for (const auto& layer : layers->attachments)
                if (layer.attachment == slot.attachment->name) {
                    name = layer.slotName;
                    break;
                }
        records.emplace_back(name).slot = &slot;
    }
}

const CustomData* SkelSettings::getTargetCustomData(const Attachment& attachment) {
    for (CustomData& record : records) {
        if (record.slot->attachment != &attachment) continue;
        record.attachmentName = attachment.name;
        return &record;
    }
    return nullptr;
}

// The skeleton wears it, because slots only point to what they show.
Skin& SkelSettings::ownSkin() {
    if (!customedSkin) {
        const auto& usual = skeleton.skin ? skeleton.skin : skeleton.data->defaultSkin;
        customedSkin = usual ? std::make_shared<Skin>(*usual) : std::make_shared<Skin>("default");
        skeleton.skin = customedSkin;
    }
    return *customedSkin;
}

void SkelSettings::newCustomedSkin(const std::string& slotName, const std::string& name, Point from, Point to) {
    Slot* slot = skeleton.findSlot(slotName);
    const auto copy = slot && slot->attachment ? copyOf(*slot->attachment) : nullptr;
    if (!copy || copy->type != AttachmentType::region) throw SkeletonError("Can't find slot!!!");
    auto& region = static_cast<RegionAttachment&>(*copy);
    const Point way = slot->bone->matrix().inverse().apply(to - from);
    region.name = name;
    region.x += way.x;
    region.y += way.y;
    region.updateOffset();
    slot->setAttachment(copy.get());
    ownSkin().setAttachment(slot->data->index, name, copy);
}

void SkelSettings::refreshAttachment(const std::string& slotName) {
    Slot* slot = skeleton.findSlot(slotName);
    if (!slot || !slot->attachment) return;
    const auto copy = copyOf(*slot->attachment);
    if (!copy) return;
    slot->setAttachment(copy.get());
    ownSkin().setAttachment(slot->data->index, copy->name, copy);
}

// ---- The older way ----

LoadSetting::LoadSetting(const std::vector<Slot>& slots) {
    for (const Slot& slot : slots) {
        Record record{{"slotName", slot.data->name}};
        const std::vector<std::string> words = cut(slot.data->name, '_');
        std::string id = slot.data->name;
        for (std::size_t i = 0; i + 1 < words.size(); i += 2) {
            if (words[i] == "name")
                id = words[i + 1];
            else
                record[words[i]] = words[i + 1];
        }
        setting[id] = std::move(record);
    }
}

const Attachment* LoadSetting::getAttachment(const std::vector<Slot>& slots, const std::string& id) const {
    const std::string slotName = valueByKey(id, "slotName");
    for (const Slot& slot : slots)
        if (slot.data->name == slotName) return slot.attachment;
    return nullptr;
}

std::string LoadSetting::getUniqueName(const std::vector<Slot>& slots, const Attachment* attachment) const {
    for (const Slot& slot : slots) {
        if (!attachment || slot.attachment != attachment) continue;
        for (const auto& [id, record] : setting)
            if (record.at("slotName") == slot.data->name) return id;
    }
    return "";
}

std::string LoadSetting::valueByKey(const std::string& id, const std::string& key) const {
    const auto record = setting.find(id);
    if (record == setting.end()) return "";
    const auto value = record->second.find(key);
    return value == record->second.end() ? "" : value->second;
}

std::vector<const LoadSetting::Record*> LoadSetting::listByCondition(const std::string& key, const Test& test) const {
    std::vector<const Record*> found;
    for (const auto& [id, record] : setting)
        if (const auto value = record.find(key); value != record.end() && (!test || test(value->second)))
            found.push_back(&record);
    return found;
}

std::vector<const LoadSetting::Record*> LoadSetting::listByKeyValue(const std::string& key,
                                                                    const std::string& value) const {
    return listByCondition(key, [&value](const std::string& has) { return has == value; });
}

bool LoadSetting::equalWithCondition(const std::string& id, const std::string& key, const Test& test) const {
    const auto record = setting.find(id);
    return record != setting.end() && record->second.contains(key) && test(record->second.at(key));
}

bool LoadSetting::equalTo(const std::string& id, const std::string& key, const std::string& value) const {
    return equalWithCondition(id, key, [&value](const std::string& has) { return has == value; });
}

void LoadSetting::setValueIfKeyExsit(const std::string& key, const std::string& value) {
    for (auto& [id, record] : setting)
        if (const auto found = record.find(key); found != record.end()) found->second = value;
}

}  // namespace app
