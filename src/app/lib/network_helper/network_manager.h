#pragma once

#include <functional>
#include <string>

#include "pomi_services/network/module.h"

namespace app {

class MyScene;
struct Creation;

// The server client of the community screen: sends the player's creations and fetches those of others. Each of these
// ends in exactly one of its two callbacks, unless the screen goes before.
class NetworkManager : public pomi_services::NetworkModule {
public:
    explicit NetworkManager(MyScene& scene);

    // Sends the creation in "data/NAME" with a picture of the whole machine. Its entry says from then on that it is on
    // the server.
    void upload(const std::string& name, pomi_services::ReplyCallback onOk, Callback onFail);

    // Fetches a shared creation and keeps it as one of the player's own.
    void requestJson(const std::string& id, Callback onOk, Callback onFail);

    // For the makers of the game: draws the picture of a shared creation here. It lies in the temporary folder, beside
    // where `path` would be.
    void requestThumbOnTestMode(const std::string& id, const std::string& path, PathCallback callback, Callback onFail);

private:
    bool drawPicture(const std::string& name, const Creation& creation);
    void pack(const std::string& name, std::vector<std::string> files, std::function<void(bool isPacked)> callback);
    void requestRecord(const std::string& id, std::function<void(const Creation&)> onOk, Callback onFail);

    MyScene& scene;
};

}  // namespace app
