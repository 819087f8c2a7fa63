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

void writeArchive(std::ofstream& out, const std::string& folder, std::vector<std::string> files, const std::string& key,
                  const std::string& signature) {
    std::sort(files.begin(), files.end());
    char count[9];
    std::snprintf(count, sizeof count, "%08zx", files.size());
    out << signature << '\n' << count << '\n';
    for (const std::string& name : files) {
        if (name.find('\n') != std::string::npos) throw std::runtime_error("a file name holds a line feed: " + name);
        std::string bytes = readFile(folder + "/" + name);
        if (!key.empty()) bytes = platform::encrypt(bytes, key);
        out << name << '\n' << bytes.size() << '\n' << bytes;
    }
}

}  // namespace

// ---- Reading ----

AssetArchive::AssetArchive(int handle, std::uint64_t length, std::string key)
    : handle(handle), fileLength(length), key(std::move(key)) {}

AssetArchive::~AssetArchive() { ::close(handle); }

std::shared_ptr<AssetArchive> AssetArchive::load(const std::string& file, const std::string& key,
                                                 const std::string& signature) {
    int handle = ::open(file.c_str(), O_RDONLY | O_CLOEXEC);
    struct stat info;
    if (handle < 0 || ::fstat(handle, &info) != 0) {
        if (handle >= 0) ::close(handle);
        warn("Error", "File not found: " + file);
        return nullptr;
    }
    std::shared_ptr<AssetArchive> archive(new AssetArchive(handle, static_cast<std::uint64_t>(info.st_size), key));
    if (archive->readIndex(signature)) return archive;
    warn("Error", "File signature mismatch on " + file);
    return nullptr;
}

bool AssetArchive::readIndex(const std::string& signature) {
    std::uint64_t at = 0;
    if (readLine(at) != signature) return false;
    std::optional<std::uint64_t> count = readNumber(readLine(at).value_or(""), 16);
    if (!count) return false;
    for (std::uint64_t i = 0; i < std::max<std::uint64_t>(*count, 1); ++i) {
        std::optional<std::string> name = readLine(at);
        std::optional<std::uint64_t> length = readNumber(readLine(at).value_or(""), 10);
        if (!name || !length || *length > fileLength - at) {
            warn("Warning", "No more data found. Is 'totalFiles' correct? It tells of " + std::to_string(*count) +
                                " files, and there are " + std::to_string(i));
            break;
        }
        entries[*name] = {at, *length};
        at += *length;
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

bool openResourceArchive() {
    std::string file = platform::files::folderPath(platform::Folder::resource) + "/" + archiveName;
    if (!std::filesystem::exists(file)) return true;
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

}  // namespace pomi_services
