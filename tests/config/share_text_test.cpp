#include "config/spare/share_text.h"

#include <gtest/gtest.h>

#include "lib/system/settings.h"
#include "platform/files/files.h"
#include "support/folders.h"

TEST(ShareText, EndsWithALinkThatLeadsToTheMachines) {
    platform::files::setFolder(platform::Folder::resource, resourceFolder);
    const lib::Settings before = lib::settings();
    lib::settings().webSite = "https://maker.example/";
    using namespace config::share_text;
    for (const auto& [message, link] : {std::pair(sharingGalleryMessage(), sharingGalleryUrl()),
                                        std::pair(sharingVebViewMessage(), sharingVebViewUrl())}) {
        EXPECT_TRUE(link.starts_with("https://maker.example/tc?to=https%3A%2F%2Fmaker.example%2F")) << link;
        EXPECT_TRUE(message.ends_with(link) && message.size() > link.size()) << message;
    }
    lib::settings() = before;
}
