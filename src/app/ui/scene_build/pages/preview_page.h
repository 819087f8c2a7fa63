#pragma once

#include <memory>
#include <string>
#include <vector>

#include "platform/display/shapes.h"
#include "platform/files/folder.h"

namespace app {

class PreviewWorkBench;

// A machine that runs behind a screen, as a faint silhouette.
class PreviewPage : public platform::Group {
public:
    struct Entry {
        std::string dataPath;
        std::string color = "#ffffff33";
        platform::Folder systemBaseDir = platform::Folder::resource;
    };
    explicit PreviewPage(const Entry& entry);
    explicit PreviewPage(const std::vector<Entry>& list);  // one of them, by chance; never an empty list

    void start();
    void stop();
    PreviewWorkBench& worktable() const { return *bench; }

protected:
    ~PreviewPage() override;
    void onRemove() override;  // the machine goes at once

private:
    platform::Ref<platform::Snapshot> snapshot;
    std::unique_ptr<PreviewWorkBench> bench;
};

}  // namespace app
