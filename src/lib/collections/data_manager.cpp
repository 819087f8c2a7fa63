/*
 * Stores and reads JSON values as plain or encrypted files, with the previous version of each as a
 * reserve. The public methods mostly just describe a Place, and the helpers above them do the
 * work: saveTo() writes through replace(), while the loaders find the file with fileOf() and read
 * it with readFile(), which turns to the "@old" file when decoding fails. Steps along the way
 * overwrite errorMsg(), so after a failure it tells which operation was under way. The settings
 * must hold a key before anything can be encrypted without a key of its own.
 */
#include "lib/collections/data_manager.h"

#include <filesystem>

#include "lib/system/action_trail.h"
#include "lib/system/settings.h"
#include "platform/files/crypto.h"
#include "platform/files/files.h"
#include "platform/program/log.h"

namespace lib {
namespace files = platform::files;

Data::CryptConfig Data::cryptConfig;

namespace {

constexpr char encryptedEnding[] = "_c";
constexpr char lastGoodEnding[] = "@old";

// Where a value lies, and how.
struct Place {
    std::string name;
    Folder folder;
    bool isEncrypted;
    std::string key = "";
};

// Decoding asks this too, so a file that holds just null or false counts as unreadable.
bool isStorable(const Json& value) { return !value.is_null() && value != false; }

std::string typeName(const Json& value) {
    if (value.is_structured()) return "table";
    return value.is_null() ? "nil" : value.type_name();
}

const std::string& keyOr(const std::string& key) { return key.empty() ? settings().saveKey : key; }

// With encryption enabled, "profile" in the documents folder is encrypted, "slots/1" only with
// config.all; in other folders files are plain.
Place placeOf(const std::string& name, Folder folder, const std::string& key = "") {
    const Data::CryptConfig& config = Data::cryptConfig;
    const bool isTopLevel = config.all || name.find('/') == std::string::npos;
    return {name, folder, config.enable && folder == Folder::documents && isTopLevel, key};
}

// The file that holds the value; without a name when there is none. A plain one counts until something is saved.
Data::CryptInfo fileOf(const Place& place) {
    if (place.isEncrypted)
        if (Data::CryptInfo info = Data::getCryptInfo(place.name, place.folder); info.isEncrypted) return info;
    return {files::exists(place.name, place.folder) ? place.name : "", false};
}

// What does not decode is told in error reports, unless nobody else may read it.
void tellFailure(const char* what, const platform::DecodedJson& decoded, const std::string& text, bool isSecret) {
    errorMsg() += " " + std::string(what) + " failed at " + std::to_string(decoded.end);
    if (!isSecret) errorMsg() += ": " + decoded.message + ",content=" + text;
}

std::optional<Json> decode(const std::string& text, bool isSecret = false) {
    platform::DecodedJson decoded = platform::decodeJson(text);
    // A bare value followed by more text is refused: if the decoder takes 12 from "12abc", it ends
    // at 2 of 5 characters. Objects and arrays are let through, whatever follows them.
    bool isCutOff = decoded.value && !decoded.value->is_structured() && decoded.end < text.size();
    if (decoded.value && isStorable(*decoded.value) && !isCutOff) return std::move(decoded.value);
    tellFailure("decode", decoded, text, isSecret);
    return {};
}

std::optional<Json> readValue(const Data::CryptInfo& info, const Place& place) {
    // A file that can't be read or decrypted goes on as an empty text, so that decode() adds the
    // failure to errorMsg().
    if (!info.isEncrypted) return decode(files::read(info.file, place.folder).value_or(""));
    return decode(Data::readCrypt(info.file, place.folder, place.key).value_or(""), true);
}

std::optional<Json> readFile(const Data::CryptInfo& info, const Place& place) {
    std::optional<Json> value = readValue(info, place);
    // An empty name means there is no file, hence nothing damaged and no earlier value to look
    // for.
    if (value || info.file.empty()) return value;
    platform::log("damaged file: " + info.file);
    const Data::CryptInfo lastGood{info.file + lastGoodEnding, info.isEncrypted};
    // Nothing is written back, so the damaged file stays until the next save. The earlier value is
    // read in the same form, plain or encrypted, as the file itself.
    return files::exists(lastGood.file, place.folder) ? readValue(lastGood, place) : value;
}

// A second name for the present file: it costs no copy, and the file keeps its own name until the new one takes it.
// Whether the disk can do that or not, the save goes on.
void linkPresent(const std::string& file, const std::string& secondName, Folder folder) {
    // A link can't be made over an existing name, and a save that was cut short may have left one.
    files::remove(secondName, folder);
    std::optional<std::string> from = files::fullPath(file, folder), to = files::fullPath(secondName, folder);
    std::error_code ignored;
    if (from && to) std::filesystem::create_hard_link(*from, *to, ignored);
}

// The last good file gives way only when the new one is proven to be on the disk: if the present one is damaged, it is
// all there is.
bool replace(const std::string& file, const std::string& bytes, Folder folder) {
    // For "a_c" the link is "a_c@old@tmp". It is renamed to "a_c@old" after a good save and
    // dropped after a failed one, which leaves the former "a_c@old" in place. This relies on
    // files::save() putting a new file under the name: writing into the present one would change
    // the linked content, too.
    std::string lastGood = file + lastGoodEnding, present = lastGood + "@tmp";
    linkPresent(file, present, folder);
    bool isSaved = files::save(file, bytes, folder);
    if (isSaved) files::rename(present, lastGood, folder);
    else files::remove(present, folder);
    return isSaved;
}

bool savePlain(const Place& place, const Json& value) {
    errorMsg() = place.name + "--> save json encode " + typeName(value);
    std::string text = platform::encodeJson(value);
    if (!replace(place.name, text, place.folder)) {
        errorMsg() = place.name + "--> Data:save() error " + typeName(value);
        return false;
    }
    errorMsg() = place.name + "--> save json decode " + text;
    return true;
}

bool saveEncrypted(const Place& place, const Json& value) {
    std::string file = place.name + encryptedEnding;
    errorMsg() = file + "--> saveEncrypt json encode " + typeName(value);
    const std::string& key = keyOr(place.key);
    if (key.empty()) {  // whatever was written now could never be read again
        platform::log("no key for saved files: " + place.name + " is not saved");
        return false;
    }
    if (!replace(file, platform::encrypt(platform::encodeJson(value), key), place.folder)) {
        errorMsg() = file + "--> Data:saveEncrypt() error " + typeName(value);
        return false;
    }
    // Must come after the encrypted file is saved: removed sooner, a failed save could cost the
    // sole copy.
    files::remove(place.name, place.folder);  // the plain one
    return true;
}

bool saveTo(const Place& place, const Json& value) {
    errorMsg() = place.name + "--> Data:save " + typeName(value);
    if (place.name.empty() || !isStorable(value)) return false;
    return place.isEncrypted ? saveEncrypted(place, value) : savePlain(place, value);
}

Json loadFrom(const Place& place, const Json& defaultValue) {
    errorMsg() = place.name + "--> Data:load " + typeName(defaultValue);
    const Data::CryptInfo info = fileOf(place);
    // The default isn't written over an unreadable file, so keepDamaged() can still copy it
    // afterwards.
    if (!info.file.empty()) return readFile(info, place).value_or(defaultValue);
    // The result is ignored: a default of null or false makes no file but is returned all the
    // same.
    saveTo(place, defaultValue);
    return defaultValue;
}

std::optional<Json> loadJsonFrom(const Place& place) {
    errorMsg() = place.name + "--> Data:loadJson()";
    // A missing file takes the same path as a broken one and is told in errorMsg() as a decoding
    // failure; loadJsonSafeFrom() doesn't try to read it.
    return readFile(fileOf(place), place);
}

std::optional<Json> loadJsonSafeFrom(const Place& place, const Data::Fallback& fallback) {
    errorMsg() = place.name + "--> Data:loadJsonSafe()";
    const Data::CryptInfo info = fileOf(place);
    std::optional<Json> value;
    if (!info.file.empty()) value = readFile(info, place);
    // The fallback runs only when neither the file nor its earlier value could be read, and its
    // result isn't saved.
    return value || !fallback ? value : fallback();
}

}  // namespace

// ---- As the name says ----

bool Data::save(const std::string& name, const Json& value, Folder folder, const std::string& key) {
    return saveTo(placeOf(name, folder, key), value);
}

Json Data::load(const std::string& name, const Json& defaultValue, Folder folder, const std::string& key) {
    return loadFrom(placeOf(name, folder, key), defaultValue);
}

Json Data::load(const std::string& name) { return loadJson(name, Folder::documents).value_or(Json::object()); }

std::optional<Json> Data::loadJson(const std::string& name, Folder folder, const std::string& key) {
    return loadJsonFrom(placeOf(name, folder, key));
}

std::optional<Json> Data::loadJsonSafe(const std::string& name, Folder folder, const Fallback& fallback,
                                       const std::string& key) {
    return loadJsonSafeFrom(placeOf(name, folder, key), fallback);
}

// ---- Plain ----

bool Data::old::save(const std::string& name, const Json& value, Folder folder) {
    // With isEncrypted false the "_c" file isn't looked at, and cryptConfig has no say.
    return saveTo({name, folder, false}, value);
}

Json Data::old::load(const std::string& name, const Json& defaultValue, Folder folder) {
    return loadFrom({name, folder, false}, defaultValue);
}

std::optional<Json> Data::old::loadJson(const std::string& name, Folder folder) {
    return loadJsonFrom({name, folder, false});
}

std::optional<Json> Data::old::loadJsonSafe(const std::string& name, Folder folder, const Fallback& fallback) {
    return loadJsonSafeFrom({name, folder, false}, fallback);
}

// ---- Encrypted ----

bool Data::saveCrypt(const std::string& name, const Json& value, Folder folder, const std::string& key) {
    return saveTo({name, folder, true, key}, value);
}

Json Data::loadCrypt(const std::string& name, const Json& defaultValue, Folder folder, const std::string& key) {
    return loadFrom({name, folder, true, key}, defaultValue);
}

std::optional<Json> Data::loadJsonCrypt(const std::string& name, Folder folder, const std::string& key) {
    return loadJsonFrom({name, folder, true, key});
}

std::optional<Json> Data::loadJsonSafeCrypt(const std::string& name, Folder folder, const Fallback& fallback,
                                            const std::string& key) {
    return loadJsonSafeFrom({name, folder, true, key}, fallback);
}

Data::CryptInfo Data::getCryptInfo(const std::string& name, Folder folder) {
    const std::string encrypted = name + encryptedEnding;
    if (files::exists(encrypted, folder)) return {encrypted, true};
    // The plain name is returned even when no such file exists, so callers have to test for that.
    return {name, false};
}

std::optional<std::string> Data::readCrypt(const std::string& file, Folder folder, const std::string& key) {
    std::optional<std::string> bytes = files::read(file, folder);
    return bytes ? platform::decrypt(*bytes, keyOr(key)) : bytes;
}

bool Data::writeCrypt(const std::string& file, const std::string& text, Folder folder, const std::string& key) {
    // Unlike saveEncrypted(), this takes the file name as it is, adds no "_c" and keeps no earlier
    // value.
    return !keyOr(key).empty() && files::save(file, platform::encrypt(text, keyOr(key)), folder);
}

std::string Data::readCompatibly(const std::string& name, Folder folder, const std::string& key) {
    const CryptInfo info = getCryptInfo(name, folder);
    // The text comes back without being parsed, and "@old" isn't tried.
    return (info.isEncrypted ? readCrypt(info.file, folder, key) : files::read(name, folder)).value_or("");
}

// ---- Texts ----

std::optional<Json> Data::jsonDecode(const std::string& text) { return decode(text); }

std::optional<Json> Data::jsonDecodeExt(const std::string& text, const std::string& type) {
    platform::DecodedJson decoded = platform::decodeJson(text);
    // typeName() gives "table" for objects and arrays alike, so the default type accepts both.
    if (decoded.value && isStorable(*decoded.value) && typeName(*decoded.value) == type) return std::move(decoded.value);
    tellFailure("decode table", decoded, text, false);
    return {};
}

// ---- Files ----

bool Data::isDamaged(const std::string& name, Folder folder) {
    const Place place = placeOf(name, folder);
    const CryptInfo info = fileOf(place);
    // Uses readValue() because readFile() would hide the damage behind a good "@old". The key is
    // that of the settings, so a file encrypted under a key of its own can't be judged here.
    return !info.file.empty() && !readValue(info, place);
}

bool Data::existsCompatibly(const std::string& name, Folder folder) {
    return files::exists(getCryptInfo(name, folder).file, folder);
}

bool Data::deleteCompatibly(const std::string& name, Folder folder) {
    std::string file = getCryptInfo(name, folder).file;
    if (!files::exists(file, folder)) return false;
    // If it were left behind, it could later pass for the earlier value of a new file with the
    // same name.
    files::remove(file + lastGoodEnding, folder);
    return files::remove(file, folder);
}

bool Data::keepDamaged(const std::string& name, Folder folder) {
    const std::string file = fileOf(placeOf(name, folder)).file;
    std::optional<std::string> bytes = files::read(file, folder);
    // The bytes are copied as they lie there, so the copy of an encrypted file stays encrypted.
    return bytes && files::write(file + "@damaged", *bytes, folder);
}

}  // namespace lib
