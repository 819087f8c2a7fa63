#pragma once

#include <memory>
#include <string>
#include <vector>

#include "platform/files/json.h"
#include "platform/network/http.h"

namespace pomi_services {

// Collects statistics and posts them from the frame event. An install report that fails is kept in "report.cache" and
// sent again later.
class Report {
public:
    // Makes or reads the id of this installation, reports a first install, and answers the one queue. Later calls only
    // answer it.
    static Report& start();

    static constexpr const char* install = "install";
    static constexpr const char* test = "rtest";
    void add(const std::string& type, platform::Json content = platform::Json::object());

    bool check() const { return !pending.empty(); }
    bool checkLocalCache() const { return !queue.empty(); }
    void clearLocalCache() { queue.clear(); }  // forgets what is on its way
    void clearCache();                         // everything, also what was kept to be sent again

    Report();
    ~Report();

private:
    struct Item {
        std::string type;
        platform::Json content;
    };
    using ItemRef = std::shared_ptr<Item>;
    void enterFrame();
    void send();
    void post(const ItemRef& item);
    void finish(const ItemRef& item);
    void loadCache();
    void cacheAppend(const Item& item);  // one of each type
    void cache();                        // everything pending, when the program ends

    std::vector<ItemRef> pending, queue;  // not sent yet; sent and not answered
    int frameIndex = 0;
};

// Sends every error that nobody caught to the server, with what the player did before. Exact repeats on one screen are
// told once, and never an error of the report itself.
void installErrorReports();
// The same without the player's actions.
void registerCrashReporter();

}  // namespace pomi_services
