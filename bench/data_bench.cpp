/*
 * Times saving a record of one MiB through Data and loading it again, beside a bare encrypt,
 * write, sync, read and decrypt of the same record. The two ways take turns, and both compare what
 * they read with what they wrote and abort on a difference, so that a wrong result never yields a
 * number. The files go to a temporary folder that is removed after the report.
 */
#include <algorithm>
#include <chrono>
#include <filesystem>
#include <functional>
#include <string>
#include <vector>

#include <fcntl.h>
#include <unistd.h>

#include "lib/collections/data_manager.h"
#include "lib/system/settings.h"
#include "platform/files/crypto.h"
#include "platform/files/files.h"
#include "report.h"
#include "support/folders.h"

using namespace lib;

namespace {

constexpr std::size_t recordSize = 1 << 20;

// A saved machine of one MiB.
Json makeRecord() {
    Json parts = Json::array();
    for (int i = 0; i < 7000; ++i)
        parts.push_back({{"script", "rectangle"},
                         {"x", i * 0.37},
                         {"y", i * -1.21},
                         {"rotation", i % 360},
                         {"name", std::string(65, static_cast<char>('a' + i % 26))}});
    // The string adds a comma and two quotes besides its own characters, hence the 3: the encoded
    // record comes to exactly recordSize. The parts before it must stay shorter than that, or the
    // unsigned difference wraps round.
    parts.push_back(std::string(recordSize - platform::encodeJson(parts).size() - 3, 'x'));
    return parts;
}

// One step after the other, without any care for the old file.
void savePlainAndLoad(const Json& record, const std::string& key) {
    std::string bytes = platform::encrypt(platform::encodeJson(record), key);
    std::string path = platform::files::folderPath(Folder::documents) + "/plain";
    int file = ::open(path.c_str(), O_WRONLY | O_CREAT | O_TRUNC, 0644);
    // A failed open ends here too: write then returns -1, which is not the size.
    if (::write(file, bytes.data(), bytes.size()) != static_cast<ssize_t>(bytes.size())) std::abort();
    ::fsync(file);
    ::close(file);
    std::string text = *platform::decrypt(*platform::files::read("plain", Folder::documents), key);
    if (platform::decodeJson(text).value != record) std::abort();
}

double wallMs(const std::function<void()>& run) {
    auto start = std::chrono::steady_clock::now();
    run();
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
}

// Works on a copy, because nth_element reorders it. Of 25 values index 12 is the middle one. An
// empty list must not be passed.
double median(std::vector<double> values) {
    std::nth_element(values.begin(), values.begin() + values.size() / 2, values.end());
    return values[values.size() / 2];
}

Benchmark store("data_store", [] {
    std::filesystem::path folder = std::filesystem::temp_directory_path() / ("data_bench_" + std::to_string(getpid()));
    platform::files::setFolder(Folder::documents, folder.string());
    platform::files::setFolder(Folder::resource, resourceFolder);
    settings().saveKey = "benchmark";
    Json record = makeRecord();
    std::vector<double> plain, ours;
    for (int i = 0; i < 25; ++i) {  // taking turns, so that other work on the machine hits both
        plain.push_back(wallMs([&] { savePlainAndLoad(record, "benchmark"); }));
        ours.push_back(wallMs([&] {
            if (!Data::save("record", record) || Data::load("record", 0) != record) std::abort();
        }));
    }
    report("data_save_and_load_1_mib", median(ours), {}, "ms");
    report("data_save_and_load_to_plain", median(ours) / median(plain), 2, "times");
    std::filesystem::remove_all(folder);
});

}  // namespace
