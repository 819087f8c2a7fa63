#include "platform/files/zip.h"

#include <optional>

#include <sys/stat.h>
#include <zip.h>

#include "platform/files/files.h"
#include "platform/program/log.h"
#include "platform/program/threads.h"

namespace platform::zip {

namespace {

constexpr zip_int64_t mostFiles = 10'000;
constexpr std::size_t mostBytes = 64 << 20;  // of everything unpacked

using Archive = std::unique_ptr<zip_t, decltype(&zip_discard)>;
using Entry = std::unique_ptr<zip_file_t, decltype(&zip_fclose)>;

Archive open(const std::string& file, Folder folder, int flags) {
    const auto path = files::fullPath(file, folder);
    return Archive(path ? zip_open(path->c_str(), flags, nullptr) : nullptr, zip_discard);
}

bool add(const std::string& file, Folder folder, zip_t* archive) {
    const auto attributes = files::attributes(file, folder);
    if (!attributes || attributes->isFolder) return false;
    zip_source_t* source = zip_source_file(archive, files::fullPath(file, folder)->c_str(), 0, -1);
    if (zip_file_add(archive, file.c_str(), source, ZIP_FL_ENC_UTF_8 | ZIP_FL_OVERWRITE) >= 0) return true;
    zip_source_free(source);
    return false;
}

bool compressNow(const std::string& zipFile, Folder zipBaseDir, const std::vector<std::string>& srcFiles,
                 Folder srcBaseDir) {
    Archive archive = open(zipFile, zipBaseDir, ZIP_CREATE | ZIP_TRUNCATE);
    if (!archive || srcFiles.empty()) return false;
    for (const std::string& name : srcFiles)
        if (!add(name, srcBaseDir, archive.get())) return false;
    if (zip_close(archive.get()) != 0) return false;
    archive.release();  // closing it has freed it
    return true;
}

// A link could lead whatever is unpacked after it out of the folder.
bool isLink(zip_t* archive, zip_int64_t index) {
    zip_uint8_t system = 0;
    zip_uint32_t attributes = 0;
    zip_file_get_external_attributes(archive, index, 0, &system, &attributes);
    return system == ZIP_OPSYS_UNIX && S_ISLNK(attributes >> 16);
}

// The size that an archive tells of a file may be a lie: what counts is what comes out.
std::optional<std::string> readEntry(zip_t* archive, zip_int64_t index, std::size_t most) {
    const Entry entry(zip_fopen_index(archive, index, 0), zip_fclose);
    if (!entry) return {};
    std::string bytes, piece(64 << 10, '\0');
    while (true) {
        const zip_int64_t count = zip_fread(entry.get(), piece.data(), piece.size());
        if (count == 0) return bytes;
        if (count < 0 || bytes.size() + count > most) return {};
        bytes.append(piece, 0, count);
    }
}

bool writeEntry(const std::string& name, const std::string& bytes, Folder folder) {
    const std::size_t slash = name.rfind('/');
    if (slash != std::string::npos && !files::makeFolders(name.substr(0, slash), folder)) return false;
    return files::write(name, bytes, folder);
}

bool unpackAll(zip_t* archive, Folder dstBaseDir, std::vector<std::string>& unpacked) {
    const zip_int64_t count = zip_get_num_entries(archive, 0);
    if (count > mostFiles) return false;
    for (zip_int64_t i = 0; i < count; ++i) {
        const char* name = zip_get_name(archive, i, 0);
        if (!name || !files::isSafePath(name) || isLink(archive, i)) return false;
    }
    std::size_t bytesLeft = mostBytes;
    for (zip_int64_t i = 0; i < count; ++i) {
        const std::string name = zip_get_name(archive, i, 0);
        if (name.empty() || name.back() == '/') continue;  // a folder: made with the first file in it
        const auto bytes = readEntry(archive, i, bytesLeft);
        if (!bytes || !writeEntry(name, *bytes, dstBaseDir)) return false;
        bytesLeft -= bytes->size();
        unpacked.push_back(name);
    }
    return true;
}

Result uncompressNow(const std::string& zipFile, Folder zipBaseDir, Folder dstBaseDir) {
    Result result;
    const Archive archive = open(zipFile, zipBaseDir, ZIP_RDONLY);
    if (archive && unpackAll(archive.get(), dstBaseDir, result.files)) return result;
    for (const std::string& name : result.files) files::remove(name, dstBaseDir);
    log("Unzip error");
    return {true, {}};
}

// What a callback holds belongs to the game's thread. So the job only knows where it lies, and it ends over there.
using CallbackRef = std::shared_ptr<Callback>;

void answer(const CallbackRef& callback, Result result) {
    runOnMainThread([callback, result = std::move(result)] {
        if (const Callback own = std::exchange(*callback, nullptr)) own(result);
    });
}

}  // namespace

void compress(const std::string& zipFile, Folder zipBaseDir, const std::vector<std::string>& srcFiles,
              Folder srcBaseDir, Callback callback) {
    runInBackground([=, callback = std::make_shared<Callback>(std::move(callback))] {
        const bool isDone = compressNow(zipFile, zipBaseDir, srcFiles, srcBaseDir);
        if (!isDone) log("Zip error");
        answer(callback, isDone ? Result{false, srcFiles} : Result{true, {}});
    });
}

void uncompress(const std::string& zipFile, Folder zipBaseDir, Folder dstBaseDir, Callback callback) {
    runInBackground([=, callback = std::make_shared<Callback>(std::move(callback))] {
        answer(callback, uncompressNow(zipFile, zipBaseDir, dstBaseDir));
    });
}

}  // namespace platform::zip
