#include "platform/http.h"

#include <atomic>

#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <sys/socket.h>

#include "test_folders.h"

using namespace platform;
using namespace std::chrono_literals;

namespace {

// A server that answers each path in its own way, every visitor on a thread of his own.
class Server {
public:
    Server() : listener(socket(AF_INET, SOCK_STREAM, 0)) {
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t size = sizeof address;
        bind(listener, reinterpret_cast<sockaddr*>(&address), size);
        getsockname(listener, reinterpret_cast<sockaddr*>(&address), &size);
        listen(listener, 16);
        url = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port));
        door = std::thread([this] {
            for (int visitor; (visitor = accept(listener, nullptr, nullptr)) >= 0;)
                visitors.emplace_back([this, visitor] { serve(visitor); });
        });
    }
    ~Server() {
        isEnding = true;
        shutdown(listener, SHUT_RDWR);
        door.join();
        for (std::thread& visitor : visitors) visitor.join();
        close(listener);
    }

    std::string url;

private:
    static std::string readRequest(int visitor) {
        std::string text;
        char piece[4096];
        std::size_t wanted = std::string::npos;
        while (text.size() < wanted) {
            const ssize_t count = read(visitor, piece, sizeof piece);
            if (count <= 0) break;
            text.append(piece, static_cast<std::size_t>(count));
            const std::size_t end = text.find("\r\n\r\n");
            if (end == std::string::npos) continue;
            const std::size_t length = text.find("Content-Length: ");
            wanted = end + 4 + (length < end ? std::stoul(text.substr(length + 16)) : 0);
        }
        return text;
    }

    void serve(int visitor) {
        const std::string request = readRequest(visitor);
        const std::size_t begin = request.find(' ') + 1;
        const std::string path = request.substr(begin, request.find(' ', begin) - begin);
        const auto send = [&](const std::string& text) { ::send(visitor, text.data(), text.size(), MSG_NOSIGNAL); };
        const auto reply = [&](const std::string& status, const std::string& headers, const std::string& body) {
            send("HTTP/1.1 " + status + "\r\n" + headers + "Content-Length: " + std::to_string(body.size()) +
                 "\r\nConnection: close\r\n\r\n" + body);
        };
        if (path == "/echo") reply("200 OK", "X-POMI-code: 1\r\nContent-type: text/plain\r\n", request);
        if (path == "/binary") reply("200 OK", "", std::string("\0\1\xff\n", 4));
        if (path == "/missing") reply("404 Not Found", "", "no such page");
        if (path == "/moved") reply("302 Found", "Location: /binary\r\nx-old: 1\r\n", "");
        if (path == "/escape") reply("302 Found", "Location: file:///etc/hostname\r\n", "");
        if (path == "/answered") reply("302 Found", "x-pomi-code: 1\r\n", "kept");
        if (path == "/torn") send("HTTP/1.1 200 OK\r\nContent-Length: 1000\r\n\r\nhalf");
        if (path == "/garbage") send("what is this?\r\n\r\n");
        if (path == "/slow") std::this_thread::sleep_for(300ms), reply("200 OK", "", "slow");
        while (path == "/silent" && !isEnding) std::this_thread::sleep_for(5ms);
        close(visitor);
    }

    int listener;
    std::atomic<bool> isEnding = false;
    std::thread door;
    std::vector<std::thread> visitors;
};

struct Http : testing::Test {
    TestFolders folders;
    Server server;

    http::Reply get(http::Request request) {
        std::optional<http::Reply> reply;
        request.url = server.url + request.url;
        http::send(request, [&](const http::Reply& r) { reply = r; });
        EXPECT_TRUE(waitUntil([&] { return reply.has_value(); }));
        return reply.value_or(http::Reply{});
    }
    bool contains(const std::string& text, const std::string& part) { return text.find(part) != std::string::npos; }
};

}  // namespace

TEST_F(Http, sendsWhatItIsToldTo) {
    http::Reply reply = get({.url = "/echo", .headers = {{"x-pomi-id", "7"}, {"bad", "1\r\nx-extra: 1"}}});
    EXPECT_EQ(reply.status, 200);
    EXPECT_EQ(reply.header("x-pomi-CODE"), "1");
    EXPECT_EQ(reply.header("content-type"), "text/plain");
    EXPECT_EQ(reply.header("absent"), "");
    EXPECT_TRUE(contains(reply.body, "x-pomi-id: 7"));
    EXPECT_FALSE(contains(reply.body, "x-extra"));

    reply = get({.url = "/echo", .method = "POST", .body = "a=1&b=2"});
    EXPECT_TRUE(contains(reply.body, "POST /echo") && contains(reply.body, "\r\n\r\na=1&b=2"));

    const std::string bytes("\0zip\r\n\xff", 7);
    files::write("a.zip", bytes, Folder::documents);
    reply = get({.url = "/echo", .method = "POST", .bodyFile = "a.zip"});
    EXPECT_TRUE(contains(reply.body, "Content-Type: application/octet-stream"));
    EXPECT_TRUE(contains(reply.body, "\r\n\r\n" + bytes));
    EXPECT_TRUE(get({.url = "/echo", .method = "POST", .bodyFile = "missing"}).isError);

    reply = get({.url = "/echo", .method = "HEAD"});
    EXPECT_EQ(reply.status, 200);
    EXPECT_EQ(reply.body, "");
}

TEST_F(Http, keepsEveryAnswerOfTheServer) {
    EXPECT_EQ(get({.url = "/binary"}).body, std::string("\0\1\xff\n", 4));
    EXPECT_EQ(get({.url = "/missing"}).status, 404);
    EXPECT_FALSE(get({.url = "/missing"}).isError);
    const http::Reply moved = get({.url = "/moved"});
    EXPECT_EQ(moved.status, 200);
    EXPECT_EQ(moved.header("x-old"), "");
    const http::Reply answered = get({.url = "/answered"});
    EXPECT_EQ(answered.status, 302);
    EXPECT_EQ(answered.header("x-pomi-code"), "1");
}

TEST_F(Http, badRepliesEndAsErrors) {
    for (const char* path : {"/torn", "/garbage", "/escape"}) {
        const http::Reply reply = get({.url = path});
        EXPECT_TRUE(reply.isError) << path;
        EXPECT_FALSE(reply.body.empty()) << path;
    }
    EXPECT_TRUE(get({.url = "/silent", .totalMs = 100}).isError);
}

TEST_F(Http, downloadsIntoAFile) {
    const http::Reply reply = get({.url = "/binary", .saveTo = "thumb.png", .saveFolder = Folder::temporary});
    EXPECT_EQ(reply.status, 200);
    EXPECT_EQ(reply.body, "");
    EXPECT_EQ(files::read("thumb.png", Folder::temporary), std::string("\0\1\xff\n", 4));

    get({.url = "/missing", .saveTo = "thumb.png", .saveFolder = Folder::temporary});
    get({.url = "/torn", .saveTo = "thumb.png", .saveFolder = Folder::temporary});
    EXPECT_EQ(files::read("thumb.png", Folder::temporary), std::string("\0\1\xff\n", 4));
}

TEST_F(Http, manyAtOnceAndSomeCancelled) {
    int answers = 0, fromCancelled = 0;
    const auto begin = std::chrono::steady_clock::now();
    for (int i = 0; i < 8; ++i) http::send({.url = server.url + "/slow"}, [&](const http::Reply& r) { answers += r.body == "slow"; });
    const int silent = http::send({.url = server.url + "/silent"}, [&](const http::Reply&) { ++fromCancelled; });
    const int finished = http::send({.url = server.url + "/binary"}, [&](const http::Reply&) { ++fromCancelled; });
    std::this_thread::sleep_for(100ms);  // its reply waits for the next tick
    http::cancel(silent);
    http::cancel(finished);
    http::cancel(finished);
    EXPECT_TRUE(waitUntil([&] { return answers == 8; }));
    EXPECT_LT(std::chrono::steady_clock::now() - begin, 8 * 300ms);
    EXPECT_EQ(fromCancelled, 0);
}
