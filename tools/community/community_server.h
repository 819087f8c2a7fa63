#pragma once

#include <map>
#include <mutex>
#include <optional>
#include <string>
#include <vector>

#include "support/test_server.h"

// Speaks the maker's protocol on this machine. The game's own courses stand in for machines of other children. It checks
// what it is sent as the real one would, and it can misbehave:
//
//     well       as it should
//     slow       after a second and a half
//     refuses    with a message for the player
//     fails      with an error of its own
//     drips      a byte now and then, without an end
//     hangs up   without a word
//     breaks     off in the middle
//     damaged    bytes that mean nothing
//     huge       a list of 100,000 entries, machines of as many parts, pictures of 20,000 by 20,000 points
class CommunityServer {
public:
    CommunityServer(std::string resourceFolder, std::string accessKey, std::string signatureWord);

    // It is the server of the makers, too. A pack of courses that was sent whole lies there, in the form of
    // assets/course, and can be fetched again.
    std::string packFolder;

    std::string url() const { return server.url + "/"; }

    // One operation by the last word of its path ("newest", "json_file", "like"), "pictures", or, without a name, all.
    void behave(const std::string& how, const std::string& operation = "");

    struct Request {
        std::string path, head, body;
    };
    std::vector<Request> requests(const std::string& operation) const;  // that came so far

private:
    struct Machine {
        int id;
        std::string folder;
        int likes;
    };
    struct Reply {
        std::string body, type = "application/json", status = "200 OK", code = "1";
    };
    void answer(int visitor, const std::string& text);
    void drip(int visitor, const std::string& head) const;  // until the visitor or the server goes
    Reply answerTo(const std::string& operation, const Request& request);
    Reply list(bool isBest) const;
    Reply file(const std::string& path) const;
    Reply takeUpload(const Request& request);
    std::optional<Reply> answerMakers(const std::string& operation, const Request& request);
    Reply like(const Request& request);
    bool isAllowed(const std::string& form) const;  // the answer to the short code is right
    std::string behaviourOf(const std::string& operation) const;

    std::string resources, accessKey, signatureWord;
    std::vector<Machine> machines;
    std::map<std::string, std::string> pool;  // files of a pack that is on its way
    std::map<std::string, std::string> behaviour;
    std::vector<std::pair<std::string, Request>> seen;
    mutable std::mutex mutex;
    TestServer server;  // last: its visitors use all of the above
};
