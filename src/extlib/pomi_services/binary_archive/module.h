#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace pomi_services {

// All files of a resource folder in one, "data.bin": a line with the signature, one with the number of entries, and for
// each entry a line with its path, one with its length, and its bytes. With a key, the bytes are encrypted.
class AssetArchive {
public:
    static constexpr char defaultSignature[] = "pomivaro";

    // Reads the paths only. nullptr, and a line in the log, when this is no such archive.
    static std::shared_ptr<AssetArchive> load(const std::string& file, const std::string& key,
                                              const std::string& signature = defaultSignature);
    ~AssetArchive();
    AssetArchive(const AssetArchive&) = delete;
    AssetArchive& operator=(const AssetArchive&) = delete;

    bool exists(const std::string& name) const;  // an entry, or a folder of some
    std::optional<std::string> fetch(const std::string& name) const;
    std::optional<std::string> fetchRaw(const std::string& name) const;  // as it is stored
    std::size_t size() const { return entries.size(); }

    // Packs the files below the folder, by their paths in it, in alphabetical order. The archive appears under its name
    // only when it is complete. Throws std::runtime_error with a sentence for the user.
    static void pack(const std::string& baseDir, const std::vector<std::string>& fileList, const std::string& output,
                     const std::string& key, const std::string& signature = defaultSignature);

private:
    struct Entry {
        std::uint64_t offset;
        std::uint64_t length;
    };
    explicit AssetArchive(int handle, std::uint64_t length, std::string key);
    bool readIndex(const std::string& signature);
    // The text up to the next line feed; `at` moves behind it.
    std::optional<std::string> readLine(std::uint64_t& at) const;
    std::string readBytes(std::uint64_t at, std::uint64_t count) const;

    int handle;
    std::uint64_t fileLength;
    std::string key;
    std::map<std::string, Entry> entries;
};

// The name of the archive within the resource folder.
constexpr char archiveName[] = "data.bin";

// Lets all reads of the resource folder come from its archive, if it has one. To be called at start, before anything is
// read but the settings, which stay beside the archive. False when there is an archive that can't be used.
bool openResourceArchive();

}  // namespace pomi_services
