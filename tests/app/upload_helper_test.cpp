#include "app/lib/network_helper/upload_helper.h"

#include <mutex>

#include "platform/files/files.h"
#include "support/game_test.h"
#include "support/test_server.h"

using namespace app;
using platform::Folder;

namespace {

class MakersServer : public GameTest {
protected:
    MakersServer() {
        for (const char* name : {"a", "b", "c"}) platform::files::write(name, name, Folder::documents);
    }
    void answer(int visitor, const std::string& request) {
        std::lock_guard lock(mutex);
        std::string body = request.substr(request.find("\r\n\r\n") + 4);
        seen += TestServer::pathOf(request) + (body.empty() ? "" : ":" + body) + " ";
        TestServer::reply(visitor, body == refused ? "403 Forbidden" : "200 OK", "", "text");
    }
    std::string send() {
        std::string heard;
        upload_helper::Callbacks callbacks{[&] { heard += "start "; }, [&] { heard += "done"; },
                                           [&](const std::string& error) { heard += "failed" + error; }};
        upload_helper::uploadFiles({{"a", "1"}, {"b", "2"}, {"c", "3"}}, {server.url + "/?key=1&", "course", "id"}, callbacks);
        waitUntil([&] {
            ticks(1);
            return heard.size() > 6;
        });
        for (int i = 0; i < 50; ++i) {
            ticks(1);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return heard;
    }

    std::mutex mutex;
    std::string seen, refused = "-";
    TestServer server{[this](const TestServer&, int visitor, const std::string& text) { answer(visitor, text); }};
};

TEST_F(MakersServer, TakesTheFilesOverWhenAllHaveCome) {
    EXPECT_EQ(send(), "start done");
    EXPECT_NE(seen.find("/?key=1&clear_pool&type=course&id=id& "), std::string::npos) << seen;
    seen = "";
    refused = "b";
    EXPECT_EQ(send(), "start failed");
    EXPECT_EQ(seen.find("clear_pool"), std::string::npos);
}

TEST_F(MakersServer, AnErrorPageIsNoFile) {
    int stored = 0, blocked = 0;
    upload_helper::DownloadOptions options;
    options.onComplete = [&](const auto&) { ++stored; };
    options.onBlock = [&](const auto&) { ++blocked; };
    for (const char* name : {"x", "y"}) {
        upload_helper::download(server.url + "/" + name, name, options);
        int before = stored + blocked;
        ASSERT_TRUE(waitUntil([&] {
            ticks(1);
            return stored + blocked > before;
        }));
        refused = "";  // all that follow
    }
    EXPECT_EQ(stored, 1);
    EXPECT_EQ(platform::files::read("x", Folder::documents), "text");
    EXPECT_FALSE(platform::files::exists("y", Folder::documents));
}

}  // namespace
