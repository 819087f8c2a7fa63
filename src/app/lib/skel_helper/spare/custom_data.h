#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "lib/skeleton/skeleton_ext.h"
#include "platform/files/json.h"

// Settings that whoever drew a skeleton wrote into the names of its slots.
namespace app {

// "front;rod=arm;attach=a,b": a name and what is set. "attach", "link" and "eye" hold lists, joined by "," or "_".
struct CustomData {
    explicit CustomData(const std::string& slotName = "");

    std::string slotName, name;
    std::map<std::string, std::vector<std::string>> values;
    std::string attachmentName;  // of what the slot shows, where it was asked for that
    lib::skeleton::Slot* slot = nullptr;

    std::string get(const std::string& key) const;  // "" when it is not set
};

// The layered picture that a skeleton was made of, as it lies beside its file as "psd.json".
class SkelJsonImporter {
public:
    // Without a folder for them, the images lie beside the export's.
    explicit SkelJsonImporter(const std::string& jsonFile, const std::string& imagesDir = "",
                              platform::Folder baseDir = platform::Folder::resource);

    struct Layer : CustomData {
        using CustomData::CustomData;
        std::string attachment;
        double x = 0, y = 0;  // y down
    };
    std::vector<Layer> attachments;  // in the order of the slots
    CustomData rootConfig;
    bool hasRootConfig = false;  // a text, or none at all; anything else says nothing

    void eachAttachment(const std::function<void(const std::string& image, platform::Folder baseDir,
                                                 const Layer& layer)>& call) const;
    // The layer's own, or that of the whole. "material" may be written as "m", too.
    std::string getConfigValue(const std::string& key, const CustomData& record) const;

private:
    std::string imagesDir;
    platform::Folder baseDir;
};
std::string getConfigValue(const std::string& key, const CustomData& record, const CustomData& root);

// The settings of a posed skeleton, and pictures of its own beside those of its file.
class SkelSettings {
public:
    // With the export, names are those of its layers.
    explicit SkelSettings(lib::skeleton::SkeletonExt& skeleton, const SkelJsonImporter* layers = nullptr);

    const CustomData* getTargetCustomData(const lib::skeleton::Attachment& attachment);  // nullptr: no slot shows it
    const std::vector<CustomData>& getAllCustomedData() const { return records; }
    const CustomData& getRootConfig() const { return rootConfig; }

    // Shows the slot's picture under a new name, moved by the way between two points of the skeleton's group.
    void newCustomedSkin(const std::string& slotName, const std::string& name, platform::Point from,
                         platform::Point to);
    // The same picture, made anew.
    void refreshAttachment(const std::string& slotName);

private:
    lib::skeleton::Skin& ownSkin();

    lib::skeleton::SkeletonExt& skeleton;
    std::vector<CustomData> records;
    CustomData rootConfig;
    std::shared_ptr<lib::skeleton::Skin> customedSkin;
};

// An older way to write settings: "name_door_side_left", keys and values in turn. A slot is known by its "name", or by
// its whole name.
class LoadSetting {
public:
    using Record = std::map<std::string, std::string>;  // "slotName" is always there
    explicit LoadSetting(const std::vector<lib::skeleton::Slot>& slots);

    std::map<std::string, Record> setting;

    const lib::skeleton::Attachment* getAttachment(const std::vector<lib::skeleton::Slot>& slots,
                                                   const std::string& id) const;
    std::string getUniqueName(const std::vector<lib::skeleton::Slot>& slots,
                              const lib::skeleton::Attachment* attachment) const;
    std::string valueByKey(const std::string& id, const std::string& key) const;
    using Test = std::function<bool(const std::string& value)>;
    std::vector<const Record*> listByCondition(const std::string& key, const Test& test = nullptr) const;
    std::vector<const Record*> listByKeyValue(const std::string& key, const std::string& value) const;
    bool equalTo(const std::string& id, const std::string& key, const std::string& value) const;
    bool equalWithCondition(const std::string& id, const std::string& key, const Test& test) const;
    void setValueIfKeyExsit(const std::string& key, const std::string& value);
};

}  // namespace app
