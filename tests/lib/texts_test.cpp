/*
 * Looks up two alert texts under one player language after another and compares each with the
 * wording expected there. The resource folder has to be set first, because the lookups take place
 * in it. The language is read from the shared system info, which the test overwrites for each case
 * and puts back at the end.
 */
#include <gtest/gtest.h>

#include "lib/system/language_helper.h"
#include "platform/files/files.h"
#include "platform/program/system_info.h"
#include "support/folders.h"

namespace {

TEST(Texts, ComeInThePlayersLanguageOrTheUsualOne) {
    platform::files::setFolder(platform::Folder::resource, resourceFolder);
    const std::string own = platform::systemInfo().language;
    // A text falls back by itself, not together with its language: "zh-hant" has its own hint but
    // the usual "No". An unknown language such as "sw" and an empty one both end at the English
    // wording.
    const struct {
        const char *language, *no, *hint;
    } cases[] = {{"zh-hans", "否", "数据保存失败,请重试"},
                 {"zh-hant", "No", "數據保存失敗,請重試"},
                 {"ja", "No", "データの保存に失敗しました"},
                 {"pt", "No", "Não foi possível salvar os dados, tente novamente"},
                 {"de", "No", "Die Daten konnten nicht gespeichert werden. Bitte versuche es noch einmal"},
                 {"nb", "No", "Dataene kunne ikke lagres. Prøv igjen"},
                 {"sw", "No", "The data save failed,please try again"},
                 {"", "No", "The data save failed,please try again"}};
    for (const auto& each : cases) {
        platform::systemInfo().language = each.language;
        EXPECT_EQ(lib::localText("alert_text", "no"), each.no) << each.language;
        EXPECT_EQ(lib::localText("alert_text", "save_hint"), each.hint) << each.language;
    }
    platform::systemInfo().language = own;
}

}  // namespace
