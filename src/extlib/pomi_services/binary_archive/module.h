#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "lib/io/file_util.h"

namespace pomi_services {

// All files of a resource folder in one, "data.bin": a line with the signature, one with the number of entries, and for
// each entry a line with its path, one with its length, and its bytes. With a key, the bytes are encrypted.
class AssetArchive {
public:
    // What archives begin with, unless they are given a signature of their own. False for "", which changes nothing.
    static bool setFileSignature(const std::string& text);
    static const std::string& getFileSignature();

    // Reads the paths only. nullptr, and a line in the log, when this is no such archive.
    static std::shared_ptr<AssetArchive> load(const std::string& file, const std::string& key,
                                              const std::string& signature = getFileSignature());
    ~AssetArchive();
    AssetArchive(const AssetArchive&) = delete;
    AssetArchive& operator=(const AssetArchive&) = delete;

    bool exists(const std::string& name) const;  // an entry, or a folder of some
    std::optional<std::string> fetch(const std::string& name) const;
    std::optional<std::string> fetchRaw(const std::string& name) const;  // as it is stored
    std::size_t size() const { return entries.size(); }

    // Writes an entry into a folder, under the last part of its path.
    bool extract(const std::string& name, const std::string& folder) const;
    bool extractRaw(const std::string& name, const std::string& folder) const;  // as it is stored

    // One more entry, at the end. False, and nothing changes, when there is one of that name.
    bool appendData(const std::string& name, const std::string& bytes);
    bool appendFile(const std::string& name, const std::string& file);
    bool refresh();  // takes in what others have added; false when it can't be read any more

    // Packs the files below the folder, by their paths in it, in alphabetical order. The archive appears under its name
    // only when it is complete. Throws std::runtime_error with a sentence for the user.
    static void pack(const std::string& baseDir, const std::vector<std::string>& fileList, const std::string& output,
                     const std::string& key, const std::string& signature = getFileSignature());

    // Which files of a folder are packed: those with an ending in `include` ("png": what follows the first "." of the
    // name) but for those where excludeCheck answers true. Without any such endings, all but those in `exclude` (what
    // follows the last ".").
    struct Filter {
        std::set<std::string> include, exclude;
        std::function<bool(const lib::file_util::PathParts& parts, const std::string& path)> excludeCheck;
    };
    static std::vector<std::string> filesOf(const std::string& baseDir, const Filter& filter = {});

    struct NewOptions {
        std::string baseDir;
        std::string output = "data.bin";  // in that folder
        std::string key;
        std::vector<std::string> fileList;  // empty = all that the filter lets through
        Filter filter;
        bool noOverwriteAlert = false;  // replaces an archive that is there without asking
        std::function<void()> onComplete;
    };
    // The same for a program with a player in front of it: what fails is told in the log, and the answer is false.
    static bool create(const NewOptions& options);

private:
    struct Entry {
        std::uint64_t offset;
        std::uint64_t length;
    };
    AssetArchive(std::string path, std::string key, std::string signature);
    bool open();
    bool readIndex();
    bool extract(const std::string& name, const std::string& folder, const std::optional<std::string>& bytes) const;
    // The text up to the next line feed; `at` moves behind it.
    std::optional<std::string> readLine(std::uint64_t& at) const;
    std::string readBytes(std::uint64_t at, std::uint64_t count) const;

    const std::string path, key, signature;
    int handle = -1;
    std::uint64_t fileLength = 0;
    std::map<std::string, Entry> entries;
    std::uint64_t totalFiles = 0, end = 0;  // entries, and where the last one ends
};

// The name of the archive within the resource folder.
constexpr char archiveName[] = "data.bin";

// Archives begin with the signature of the settings from now on, if there is one.
void useOwnSignature();

// Lets all reads of the resource folder come from its archive, if it has one. To be called at start, before anything is
// read but the settings, which stay beside the archive. False when there is an archive that can't be used.
bool openResourceArchive();

}  // namespace pomi_services
