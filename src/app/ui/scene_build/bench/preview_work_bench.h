#pragma once

#include <functional>
#include <string>

#include "app/ui/scene_build/bench/base_bench.h"

namespace app {

// Shows one creation and can run it: nothing on it can be touched or edited. It serves machines behind a screen,
// pictures of creations, and what the player gets from others.
class PreviewWorkBench : public BaseBench {
public:
    explicit PreviewWorkBench(platform::Group* parent);  // empty
    ~PreviewWorkBench() override;

    // A record that can't be built costs only itself. False when the file can't be read.
    bool createPreview(const std::string& dataPath, platform::Folder folder);
    void createPreview(const Creation& creation);

    virtual void start();
    virtual void stop();  // everything is where it was built

    // Keeps a creation from the server, which this bench shows, as one of the player's. It will open on its launcher.
    void genDownloadData(Creation creation, const std::string& serverId, const std::string& dir,
                         std::function<void()> onSuccess, std::function<void()> onFailure);
    // The picture that goes to the server with a creation: the whole machine.
    bool genThumbOnTestMode(const std::string& file, platform::Folder folder);

protected:
    PreviewWorkBench(std::unique_ptr<WorldView> view, std::unique_ptr<MachineManager> machine);  // empty
};

// Shows a creation behind every screen, where nobody sees it, while something is made of it. False when the machine
// can't be built.
bool onHiddenBench(const Creation& creation, const std::function<void(PreviewWorkBench&)>& use);

}  // namespace app
