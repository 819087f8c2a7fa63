#pragma once

#include <functional>
#include <set>
#include <string>
#include <vector>

#include "platform/display/shapes.h"
#include "pomi_services/network/network_fail_tips.h"
#include "pomi_services/network/protocol.h"

namespace pomi_services {

// What a failed request does before its onBlock: calls the callback if there is one, else shows the popup.
struct Failure {
    bool isSilent = false;
    std::function<void()> callback;
};

struct NetworkOptions {
    // What turns while a request is under way.
    struct {
        std::string file = "assets/images/scene/webview/loading-sprite.png";
        int numFrames = 12;  // side by side
        double size = 64, time = 600;  // of a frame; ms for a turn
    } loading;
    network_fail_tips::Images tip;          // of the popup that tells of a failure
    std::string dataFileName = "saved.data";  // the list of creations
};

// The server client of one screen: shows a turning picture for each of its requests and a popup when one fails. When
// the screen goes it cancels them all, but for the connection test and an upload that was granted: those go on.
class NetworkModule {
public:
    explicit NetworkModule(std::function<void()> tapSound = nullptr, NetworkOptions options = {})
        : tapSound(std::move(tapSound)), options(std::move(options)) {}
    ~NetworkModule() { removeSelf(); }
    NetworkModule(const NetworkModule&) = delete;
    NetworkModule& operator=(const NetworkModule&) = delete;

    // Where the pictures of the requests that follow turn.
    void setLoadingParams(platform::Group* parent, double x, double y, platform::Point scale = {1, 1});

    using Callback = std::function<void()>;

    void networkTest(Callback onOk, Callback onBlock);
    void request(const std::string& url, ReplyCallback onOk, Callback onBlock = nullptr, Failure onFail = {});
    // The list that the server answered; nothing when it is none.
    using ListCallback = std::function<void(const std::optional<platform::Json>&)>;
    void requestNewest(ListCallback callback, Callback onBlock = nullptr);
    void requestBest(ListCallback callback, Callback onBlock = nullptr);
    // A file that is kept in the temporary folder for the life of the screen. The callback gets its path there, and at
    // once when the file is there already.
    using PathCallback = std::function<void(const std::string& path)>;
    void requestThumb(const std::string& base, const std::string& path, PathCallback callback,
                      Callback onBlock = nullptr, Failure onFail = {});

    // Whether the server has the file, without fetching it.
    void checkUrl(const std::string& base, const std::string& name, ReplyCallback onOk, Callback onBlock = nullptr,
                  Failure onFail = {});
    // The record of a shared creation, as it is.
    void peekJson(const std::string& id, ReplyCallback onOk, Callback onBlock = nullptr);

    // Asks for the right to upload, then sends the file itself. The listener hears of whichever of the two ends it.
    // Further headers take the place of those with the same name.
    int uploadBinaryFile(const std::string& url, const std::string& fileName, platform::Folder folder,
                         ReplyCallback listener, const platform::http::Headers& extraHeaders = {});

    // The older way to share, with files that the player has painted: "data/NAME" goes out with an archive of them, and
    // comes in with it. No screen uses it.
    using ReadyCallback = std::function<void(const std::string& dataPath)>;
    void upload(const std::string& name, std::vector<std::string> customFiles, ReplyCallback onOk, Callback onFail);
    void requestJson(const std::string& base, const platform::Json& item, ReadyCallback onOk, Callback onFail);

    // For the makers of the game: three buttons beneath what a cell shows, to judge a shared creation. Nothing outside
    // test mode.
    void createAuditButtons(platform::Group* cell, const std::string& id, int status);

    void tellDamaged() const;  // something came, but it can't be used

    void track(int handle) { handles.push_back(handle); }  // a request of the screen's own, cancelled with the others
    void cancelAll();
    void clearCache();  // what this screen kept, unless another one has it, too
    void removeSelf();

protected:
    platform::Ref<platform::Sprite> networkLoading();
    void removeLoading(const platform::Ref<platform::Sprite>& sprite);
    // For one request: a picture turns until its reply is there.
    ReplyCallback listenerMgr(ReplyCallback onOk, Callback onBlock, Failure onFail = {});
    // For one whose picture turns already.
    ReplyCallback listenerMgr(platform::Ref<platform::Sprite> sprite, ReplyCallback onOk, Callback onBlock,
                              Failure onFail = {});
    void hold(const std::string& file);  // in the temporary folder

private:
    struct Arrival;
    void pack(const std::string& name, const std::vector<std::string>& content, ReplyCallback listener);
    void fetchParts(std::shared_ptr<Arrival> arrival);
    int send(platform::http::Request request, ReplyCallback listener);
    void requestList(const std::string& url, ListCallback callback, Callback onBlock);

    std::function<void()> tapSound;
    const NetworkOptions options;
    struct {
        platform::Weak<platform::Group> parent;
        double x = 0, y = 0;
        platform::Point scale{1, 1};
    } loading;
    std::vector<platform::Ref<platform::Sprite>> loadingSprites;
    std::vector<int> handles;
    std::set<std::string> heldFiles;
    std::shared_ptr<bool> alive = std::make_shared<bool>(true);
};

}  // namespace pomi_services
