#pragma once

#include <optional>
#include <string>
#include <vector>

#include "platform/files/json.h"

namespace app {

// A machine that somebody shared, as the server lists it.
struct SharedMachine {
    std::string id;
    std::string picture;  // its path on the server, ending in "thumb.png"
    std::string listUrl;  // the address to which the paths of the list belong
    std::string url;      // of the picture, when that lies elsewhere
    double likes = 0;
    int status = 0;  // what the makers said of it

    const std::string& pictureBase() const { return url.empty() ? listUrl : url; }
    std::string smallPicture() const;
    std::string record() const;  // the path of its "data.json"

    // What the server sent, without what can't be shown. Nothing when it is no list at all.
    static std::vector<SharedMachine> listFrom(const std::optional<platform::Json>& reply);
};

// A creation on this computer, as the list of creations has it.
struct OwnMachine {
    std::string name;
    std::string id;  // on the server, when it comes from there
    std::string type;
    bool uploaded = false;

    std::string folder() const { return "data/" + name + "/"; }

    static std::vector<OwnMachine> list();  // the newest first
    static std::optional<OwnMachine> withId(const std::string& id);
    bool isFetched() const { return !id.empty(); }
    bool canBeSent() const { return !uploaded && type != "tutorial" && type != "test"; }
};

// What the player likes: each machine once, for good.
namespace likes {

bool isLiked(const SharedMachine& machine);
int getLikesValue(const SharedMachine& machine);  // the number to show
int add(const SharedMachine& machine);            // answers the new number

}  // namespace likes
}  // namespace app
