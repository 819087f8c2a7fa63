#include "lib/collections/data_manager.h"

#include <filesystem>

#include "lib/system/action_trail.h"
#include "lib/system/settings.h"
#include "platform/files/crypto.h"
#include "platform/files/files.h"
#include "platform/program/log.h"

namespace lib {
namespace files = platform::files;

namespace {

constexpr char encryptedEnding[] = "_c";
constexpr char lastGoodEnding[] = "@old";

bool isStorable(const Json& value) { return !value.is_null() && value != false; }

std::string typeName(const Json& value) {
    if (value.is_structured()) return "table";
    return value.is_null() ? "nil" : value.type_name();
}

bool isEncrypted(const std::string& name, Folder folder) {
    return folder == Folder::documents && name.find('/') == std::string::npos;
}

// The file that holds the value; "" when there is none. What an earlier version left counts until something is saved.
std::string fileOf(const std::string& name, Folder folder) {
    if (isEncrypted(name, folder) && files::exists(name + encryptedEnding, folder)) return name + encryptedEnding;
    return files::exists(name, folder) ? name : "";
}

// What does not decode is told in error reports, unless nobody else may read it.
std::optional<Json> decode(const std::string& text, bool isSecret = false) {
    platform::DecodedJson decoded = platform::decodeJson(text);
    bool isCutOff = decoded.value && !decoded.value->is_structured() && decoded.end < text.size();
    if (decoded.value && isStorable(*decoded.value) && !isCutOff) return std::move(decoded.value);
    errorMsg() += " decode failed at " + std::to_string(decoded.end);
    if (!isSecret) errorMsg() += ": " + decoded.message + ",content=" + text;
    return {};
}

std::optional<Json> readValue(const std::string& file, bool isEncrypted, Folder folder) {
    std::optional<std::string> bytes = files::read(file, folder);
    if (!isEncrypted || !bytes) return decode(bytes.value_or(""));
    return decode(platform::decrypt(*bytes, settings().saveKey).value_or(""), true);
}

std::optional<Json> readFile(const std::string& file, bool isEncrypted, Folder folder) {
    std::optional<Json> value = readValue(file, isEncrypted, folder);
    if (value || file.empty()) return value;
    platform::log("damaged file: " + file);
    std::string lastGood = file + lastGoodEnding;
    return files::exists(lastGood, folder) ? readValue(lastGood, isEncrypted, folder) : value;
}

// A second name for the present file: it costs no copy, and the file keeps its own name until the new one takes it.
// Whether the disk can do that or not, the save goes on.
void linkPresent(const std::string& file, const std::string& secondName, Folder folder) {
    files::remove(secondName, folder);
    std::optional<std::string> from = files::fullPath(file, folder), to = files::fullPath(secondName, folder);
    std::error_code ignored;
    if (from && to) std::filesystem::create_hard_link(*from, *to, ignored);
}

// The last good file gives way only when the new one is proven to be on the disk: if the present one is damaged, it is
// all there is.
bool replace(const std::string& file, const std::string& bytes, Folder folder) {
    std::string lastGood = file + lastGoodEnding, present = lastGood + "@tmp";
    linkPresent(file, present, folder);
    bool isSaved = files::save(file, bytes, folder);
    if (isSaved) files::rename(present, lastGood, folder);
    else files::remove(present, folder);
    return isSaved;
}

bool savePlain(const std::string& name, const Json& value, Folder folder) {
    errorMsg() = name + "--> save json encode " + typeName(value);
    std::string text = platform::encodeJson(value);
    if (!replace(name, text, folder)) {
        errorMsg() = name + "--> Data:save() error " + typeName(value);
        return false;
    }
    errorMsg() = name + "--> save json decode " + text;
    return true;
}

bool saveCrypt(const std::string& name, const Json& value) {
    std::string file = name + encryptedEnding;
    errorMsg() = file + "--> saveEncrypt json encode " + typeName(value);
    if (settings().saveKey.empty()) {  // whatever was written now could never be read again
        platform::log("no key for saved files: " + name + " is not saved");
        return false;
    }
    std::string bytes = platform::encrypt(platform::encodeJson(value), settings().saveKey);
    if (!replace(file, bytes, Folder::documents)) {
        errorMsg() = file + "--> Data:saveEncrypt() error " + typeName(value);
        return false;
    }
    files::remove(name, Folder::documents);  // what an earlier version left
    return true;
}

}  // namespace

bool Data::save(const std::string& name, const Json& value, Folder folder) {
    errorMsg() = name + "--> Data:save " + typeName(value);
    if (name.empty() || !isStorable(value)) return false;
    return isEncrypted(name, folder) ? saveCrypt(name, value) : savePlain(name, value, folder);
}

Json Data::load(const std::string& name, const Json& defaultValue, Folder folder) {
    errorMsg() = name + "--> Data:load " + typeName(defaultValue);
    std::string file = fileOf(name, folder);
    if (!file.empty()) return readFile(file, file != name, folder).value_or(defaultValue);
    save(name, defaultValue, folder);
    return defaultValue;
}

Json Data::load(const std::string& name) { return loadJson(name, Folder::documents).value_or(Json::object()); }

std::optional<Json> Data::loadJson(const std::string& name, Folder folder) {
    errorMsg() = name + "--> Data:loadJson()";
    std::string file = fileOf(name, folder);
    return readFile(file, file != name, folder);
}

std::optional<Json> Data::loadJsonSafe(const std::string& name, Folder folder,
                                       const std::function<std::optional<Json>()>& fallback) {
    errorMsg() = name + "--> Data:loadJsonSafe()";
    std::string file = fileOf(name, folder);
    std::optional<Json> value;
    if (!file.empty()) value = readFile(file, file != name, folder);
    return value || !fallback ? value : fallback();
}

std::optional<Json> Data::jsonDecode(const std::string& text) { return decode(text); }

bool Data::isDamaged(const std::string& name, Folder folder) {
    std::string file = fileOf(name, folder);
    return !file.empty() && !readValue(file, file != name, folder);
}

bool Data::existsCompatibly(const std::string& name, Folder folder) { return !fileOf(name, folder).empty(); }

bool Data::deleteCompatibly(const std::string& name, Folder folder) {
    std::string file = fileOf(name, folder);
    if (file.empty()) return false;
    files::remove(file + lastGoodEnding, folder);
    return files::remove(file, folder);
}

bool Data::keepDamaged(const std::string& name, Folder folder) {
    std::string file = fileOf(name, folder);
    std::optional<std::string> bytes = files::read(file, folder);
    return bytes && files::write(file + "@damaged", *bytes, folder);
}

}  // namespace lib
