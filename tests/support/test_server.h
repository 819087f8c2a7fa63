/*
 * Listens on a loopback port, reads each request whole and hands it to the callback with the
 * socket to answer on. One thread accepts, and one more for each connection reads, answers and
 * closes. The destructor waits for all of them, so a callback that runs long has to watch
 * isEnding.
 */
#pragma once

#include <atomic>
#include <functional>
#include <string>
#include <thread>
#include <vector>

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

// A server on this machine, every visitor on a thread of his own. What it answers is up to the test.
class TestServer {
public:
    using Answer = std::function<void(const TestServer& server, int visitor, const std::string& request)>;
    explicit TestServer(Answer answer) : answer(std::move(answer)), listener(socket(AF_INET, SOCK_STREAM, 0)) {
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        // The port is left at zero, so the system picks a free one; getsockname then reads it back
        // for the url.
        socklen_t size = sizeof address;
        bind(listener, reinterpret_cast<sockaddr*>(&address), size);
        getsockname(listener, reinterpret_cast<sockaddr*>(&address), &size);
        listen(listener, 16);
        url = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port));
        door = std::thread([this] {
            for (int visitor; (visitor = accept(listener, nullptr, nullptr)) >= 0;)
                visitors.emplace_back([this, visitor] {
                    this->answer(*this, visitor, readRequest(visitor));
                    close(visitor);
                });
        });
    }
    ~TestServer() {
        isEnding = true;
        // Makes the waiting accept fail, which ends the loop of the door. Only the door adds to
        // visitors, so once it is joined the list can be walked without a lock.
        shutdown(listener, SHUT_RDWR);
        door.join();
        for (std::thread& visitor : visitors) visitor.join();
        close(listener);
    }

    std::string url;
    std::atomic<bool> isEnding = false;

    static std::string pathOf(const std::string& request) {
        // "GET /a?b=1 HTTP/1.1" gives "/a?b=1": the query stays on.
        const std::size_t begin = request.find(' ') + 1;
        return request.substr(begin, request.find(' ', begin) - begin);
    }
    static bool send(int visitor, const std::string& text) {  // false when the visitor has gone
        // Without MSG_NOSIGNAL, writing to a closed connection would raise SIGPIPE, which ends the
        // process by default.
        return ::send(visitor, text.data(), text.size(), MSG_NOSIGNAL) >= 0;
    }
    static void reply(int visitor, const std::string& status, const std::string& headers, const std::string& body) {
        send(visitor, "HTTP/1.1 " + status + "\r\n" + headers + "Content-Length: " + std::to_string(body.size()) +
                          "\r\nConnection: close\r\n\r\n" + body);
    }

private:
    static std::string readRequest(int visitor) {
        std::string text;
        char piece[4096];
        // Unknown until the blank line has come. With that line at 100 and a Content-Length of 20,
        // it becomes 100 + 4 + 20 = 124. A match beyond the head belongs to the body and does not
        // count.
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

    Answer answer;
    int listener;
    std::thread door;
    std::vector<std::thread> visitors;
};
