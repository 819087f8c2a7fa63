#include "pomi_services/binary_archive/module.h"

#include <charconv>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <stdexcept>

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include "lib/system/settings.h"
#include "platform/dialogs/alert.h"
#include "platform/files/crypto.h"
#include "platform/files/files.h"
#include "platform/program/log.h"

namespace pomi_services {
namespace {

constexpr std::size_t longestLine = 4096;

void warn(const char* level, const std::string& message) {
    platform::log(std::string(level) + ": [BinaryArchiveModule] " + message);
}

std::optional<std::uint64_t> readNumber(const std::string& text, int base) {
    std::uint64_t number = 0;
    const char* end = text.data() + text.size();
    auto [stop, error] = std::from_chars(text.data(), end, number, base);
    if (text.empty() || error != std::errc() || stop != end) return {};
    return number;
}

std::string readFile(const std::string& path) {
    std::ifstream file(path, std::ios::binary);
    std::string bytes((std::istreambuf_iterator<char>(file)), {});
    if (!file) throw std::runtime_error("can't read " + path);
    return bytes;
}

std::string countLine(std::uint64_t count) {
    char digits[17];
    std::snprintf(digits, sizeof digits, "%08llx", static_cast<unsigned long long>(count));
    return std::string(digits) + '\n';
}

std::string entryOf(const std::string& name, std::string bytes, const std::string& key) {
    if (name.find('\n') != std::string::npos) throw std::runtime_error("a file name holds a line feed: " + name);
    if (!key.empty()) bytes = platform::encrypt(bytes, key);
    return name + '\n' + std::to_string(bytes.size()) + '\n' + bytes;
}

void writeArchive(std::ofstream& out, const std::string& folder, std::vector<std::string> files, const std::string& key,
                  const std::string& signature) {
    std::sort(files.begin(), files.end());
    out << signature << '\n' << countLine(files.size());
    for (const std::string& name : files) out << entryOf(name, readFile(folder + "/" + name), key);
}

std::string& fileSignature() {
    static std::string signature = "pomivaro";
    return signature;
}

}  // namespace

bool AssetArchive::setFileSignature(const std::string& text) {
    if (text.empty()) return warn("Error", "File Signature must be a valid string."), false;
    fileSignature() = text;
    return true;
}

const std::string& AssetArchive::getFileSignature() { return fileSignature(); }

// ---- Reading ----

AssetArchive::AssetArchive(std::string path, std::string key, std::string signature)
    : path(std::move(path)), key(std::move(key)), signature(std::move(signature)) {}

AssetArchive::~AssetArchive() {
    if (handle >= 0) ::close(handle);
}

// What was read before stays when it fails.
bool AssetArchive::open() {
    const int opened = ::open(path.c_str(), O_RDONLY | O_CLOEXEC);
    struct stat info;
    if (opened < 0 || ::fstat(opened, &info) != 0) {
        if (opened >= 0) ::close(opened);
        warn("Error", "File not found: " + path);
        return false;
    }
    int other = std::exchange(handle, opened);
    const std::uint64_t lengthBefore = std::exchange(fileLength, static_cast<std::uint64_t>(info.st_size));
    const bool isRead = readIndex();
    if (!isRead) {
        warn("Error", "File signature mismatch on " + path);
        std::swap(handle, other);
        fileLength = lengthBefore;
    }
    if (other >= 0) ::close(other);
    return isRead;
}

std::shared_ptr<AssetArchive> AssetArchive::load(const std::string& file, const std::string& key,
                                                 const std::string& signature) {
    std::shared_ptr<AssetArchive> archive(new AssetArchive(file, key, signature));
    return archive->open() ? archive : nullptr;
}

bool AssetArchive::refresh() { return open(); }

bool AssetArchive::readIndex() {
    std::uint64_t at = 0;
    if (readLine(at) != signature) return false;
    std::optional<std::uint64_t> count = readNumber(readLine(at).value_or(""), 16);
    if (!count) return false;
    entries.clear();
    totalFiles = 0;
    end = at;
    for (std::uint64_t i = 0; i < std::max<std::uint64_t>(*count, 1); ++i) {
        std::optional<std::string> name = readLine(at);
        std::optional<std::uint64_t> length = readNumber(readLine(at).value_or(""), 10);
        if (!name || !length || *length > fileLength - at) {
            warn("Warning", "No more data found. Is 'totalFiles' correct? It tells of " + std::to_string(*count) +
                                " files, and there are " + std::to_string(i));
            break;
        }
        entries[*name] = {at, *length};
        end = at += *length;
        ++totalFiles;
    }
    return true;
}

std::optional<std::string> AssetArchive::readLine(std::uint64_t& at) const {
    std::string text = readBytes(at, std::min<std::uint64_t>(longestLine, fileLength - at));
    std::size_t end = text.find('\n');
    if (end == std::string::npos) return {};
    at += end + 1;
    return text.substr(0, end);
}

std::string AssetArchive::readBytes(std::uint64_t at, std::uint64_t count) const {
    std::string bytes(count, '\0');
    std::size_t done = 0;
    while (done < count) {
        ssize_t part = ::pread(handle, bytes.data() + done, count - done, static_cast<off_t>(at + done));
        if (part <= 0) break;
        done += static_cast<std::size_t>(part);
    }
    bytes.resize(done);
    return bytes;
}

bool AssetArchive::exists(const std::string& name) const {
    if (entries.contains(name)) return true;
    std::string folder = name.empty() || name.ends_with('/') ? name : name + "/";
    auto next = entries.lower_bound(folder);
    return next != entries.end() && next->first.starts_with(folder);
}

std::optional<std::string> AssetArchive::fetchRaw(const std::string& name) const {
    auto found = entries.find(name);
    if (found == entries.end()) return {};
    return readBytes(found->second.offset, found->second.length);
}

std::optional<std::string> AssetArchive::fetch(const std::string& name) const {
    std::optional<std::string> bytes = fetchRaw(name);
    if (!bytes || key.empty()) return bytes;
    std::optional<std::string> plain = platform::decrypt(*bytes, key);
    return plain ? plain : bytes;  // a file that was packed as it is
}

bool AssetArchive::extract(const std::string& name, const std::string& folder,
                           const std::optional<std::string>& bytes) const {
    if (!bytes) return warn("Error", "File not found: " + name), false;
    const std::string target = folder + "/" + name.substr(name.rfind('/') + 1);
    std::ofstream out(target, std::ios::binary);
    out << *bytes;
    out.close();
    if (!out) warn("Error", "Could not open " + target);
    return !out.fail();
}

bool AssetArchive::extract(const std::string& name, const std::string& folder) const {
    return extract(name, folder, fetch(name));
}

bool AssetArchive::extractRaw(const std::string& name, const std::string& folder) const {
    return extract(name, folder, fetchRaw(name));
}

void useOwnSignature() {
    if (!lib::settings().archiveSignature.empty()) AssetArchive::setFileSignature(lib::settings().archiveSignature);
}

bool openResourceArchive() {
    std::string file = platform::files::folderPath(platform::Folder::resource) + "/" + archiveName;
    if (!std::filesystem::exists(file)) return true;
    useOwnSignature();
    std::shared_ptr<AssetArchive> archive = AssetArchive::load(file, lib::settings().archiveKey);
    if (!archive) return false;
    platform::files::setResourceArchive({[archive](const std::string& path) { return archive->fetch(path); },
                                         [archive](const std::string& path) { return archive->exists(path); }});
    return true;
}

// ---- Writing ----

void AssetArchive::pack(const std::string& baseDir, const std::vector<std::string>& fileList, const std::string& output,
                        const std::string& key, const std::string& signature) {
    std::string twin = output + "@tmp";
    try {
        std::ofstream out(twin, std::ios::binary);
        writeArchive(out, baseDir, fileList, key, signature);
        out.close();
        if (!out) throw std::runtime_error("can't write " + twin);
        std::filesystem::rename(twin, output);
    } catch (...) {
        std::filesystem::remove(twin);
        throw;
    }
}

std::vector<std::string> AssetArchive::filesOf(const std::string& baseDir, const Filter& filter) {
    namespace fs = std::filesystem;
    auto isPacked = [&](const std::string& name) {
        const std::string full = baseDir + "/" + name;
        const lib::file_util::PathParts parts = lib::file_util::pathinfo(full);
        if (filter.include.empty()) return !filter.exclude.contains(full.substr(full.rfind('.') + 1));
        const std::string ending = parts.extname.empty() ? "" : parts.extname.substr(1);
        return filter.include.contains(ending) && !(filter.excludeCheck && filter.excludeCheck(parts, full));
    };
    std::vector<std::string> files;
    for (const fs::directory_entry& entry : fs::recursive_directory_iterator(baseDir)) {
        if (!entry.is_regular_file()) continue;
        std::string name = entry.path().lexically_relative(baseDir).generic_string();
        if (isPacked(name)) files.push_back(std::move(name));
    }
    std::sort(files.begin(), files.end());
    return files;
}

namespace {

bool packNew(const AssetArchive::NewOptions& options, const std::string& output) {
    try {
        std::vector<std::string> files = options.fileList;
        if (files.empty()) files = AssetArchive::filesOf(options.baseDir, options.filter);
        std::erase(files, options.output);  // an archive never holds the one before it
        AssetArchive::pack(options.baseDir, files, output, options.key);
    } catch (const std::exception& error) {
        return warn("Error", error.what()), false;
    }
    if (options.onComplete) options.onComplete();
    return true;
}

}  // namespace

bool AssetArchive::create(const NewOptions& options) {
    if (options.baseDir.empty()) return warn("Error", "Parameter 'baseDir' must be provided."), false;
    const std::string output = options.baseDir + "/" + options.output;
    if (options.noOverwriteAlert || !std::filesystem::exists(output)) return packNew(options, output);
    platform::showAlert("BinaryArchiveModule", "File '" + lib::file_util::pathinfo(output).filename + "' already exists.",
                        {"Overwrite", "Cancel"}, [options, output](int button) {
                            if (button == 1) packNew(options, output);
                        });
    return true;
}

// The count goes last: until it stands there, nobody sees the new entry.
bool AssetArchive::appendData(const std::string& name, const std::string& bytes) {
    if (!refresh()) return false;  // somebody else may have added something
    if (entries.contains(name)) return warn("Error", "Append Data failed, name already exists: " + name), false;
    std::fstream file(path, std::ios::in | std::ios::out | std::ios::binary);
    try {
        file.seekp(static_cast<std::streamoff>(end));
        file << entryOf(name, bytes, key) << std::flush;
        if (!file) throw std::runtime_error("Could not open " + path);
        file.seekp(static_cast<std::streamoff>(signature.size() + 1));
        file << countLine(totalFiles + 1) << std::flush;
        if (!file) throw std::runtime_error("Could not open " + path);
    } catch (const std::exception& error) {
        return warn("Error", error.what()), false;
    }
    file.close();
    return refresh();
}

bool AssetArchive::appendFile(const std::string& name, const std::string& file) {
    try {
        return appendData(name, readFile(file));
    } catch (const std::exception&) {
        return warn("Error", "Failed to open file " + file), false;
    }
}

}  // namespace pomi_services
