#pragma once

#include <functional>
#include <set>
#include <string>
#include <vector>

#include "platform/display/shapes.h"
#include "pomi_services/network/protocol.h"

namespace pomi_services {

// What a failed request does before its onBlock: calls the callback if there is one, else shows the popup.
struct Failure {
    bool isSilent = false;
    std::function<void()> callback;
};

// The server client of one screen: shows a turning picture for each of its requests and a popup when one fails. When
// the screen goes it cancels them all, but for the connection test and an upload that was granted: those go on.
class NetworkModule {
public:
    explicit NetworkModule(std::function<void()> tapSound = nullptr) : tapSound(std::move(tapSound)) {}
    ~NetworkModule() { removeSelf(); }
    NetworkModule(const NetworkModule&) = delete;
    NetworkModule& operator=(const NetworkModule&) = delete;

    // Where the pictures of the requests that follow turn.
    void setLoadingParams(platform::Group* parent, double x, double y);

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

    // Asks for the right to upload, then sends the file itself. The listener hears of whichever of the two ends it.
    // Further headers take the place of those with the same name.
    int uploadBinaryFile(const std::string& url, const std::string& fileName, platform::Folder folder,
                         ReplyCallback listener, const platform::http::Headers& extraHeaders = {});

    void cancelAll();
    void clearCache();  // what this screen kept, unless another one has it, too
    void removeSelf();

protected:
    platform::Ref<platform::Sprite> networkLoading();
    // For one request: a picture turns until its reply is there.
    ReplyCallback listenerMgr(ReplyCallback onOk, Callback onBlock, Failure onFail);

private:
    int get(const std::string& url, ReplyCallback listener);
    void hold(const std::string& file);  // in the temporary folder
    void requestList(const std::string& url, ListCallback callback, Callback onBlock);

    std::function<void()> tapSound;
    struct {
        platform::Weak<platform::Group> parent;
        double x = 0, y = 0;
    } loading;
    std::vector<platform::Ref<platform::Sprite>> loadingSprites;
    std::vector<int> handles;
    std::set<std::string> heldFiles;
    std::shared_ptr<bool> alive = std::make_shared<bool>(true);
};

}  // namespace pomi_services
