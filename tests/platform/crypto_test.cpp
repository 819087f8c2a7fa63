#include "platform/files/crypto.h"

#include <gtest/gtest.h>

using namespace platform;

TEST(Cipher, givesBackWhatWentIn) {
    for (const std::size_t size : {0, 1, 15, 16, 17, 100'000}) {
        const std::string data = randomBytes(size);
        const std::string hidden = encrypt(data, "pass phrase");
        EXPECT_EQ(decrypt(hidden, "pass phrase"), data);
        EXPECT_NE(encrypt(data, "pass phrase"), hidden);
        EXPECT_FALSE(decrypt(hidden, "pass phrasf"));
    }
}

TEST(Cipher, refusesDamagedData) {
    const std::string hidden = encrypt("{\"marbles\":12}", "pass");
    for (std::size_t i = 0; i < hidden.size(); ++i) {
        std::string damaged = hidden;
        damaged[i] ^= 1;
        EXPECT_FALSE(decrypt(damaged, "pass")) << "byte " << i;
        EXPECT_FALSE(decrypt(hidden.substr(0, i), "pass")) << "cut at " << i;
    }
}

// Saved machines must stay readable: this was written by the first release.
TEST(Cipher, readsItsFirstForm) {
    const std::string digits =
        "fd4e94bb2c1a9964787fb88b8f60d506c92f021e015ae7e46f0b33d66371480f"
        "e601e27e3d9308ea7629f85d58668a374b3f023aefc0bf566a340d593c141651";
    std::string hidden;
    for (std::size_t i = 0; i < digits.size(); i += 2)
        hidden += static_cast<char>(std::stoi(digits.substr(i, 2), nullptr, 16));
    EXPECT_EQ(decrypt(hidden, "marble"), "keep me");
}

TEST(Md5, isTheCommonOne) {
    EXPECT_EQ(md5(""), "d41d8cd98f00b204e9800998ecf8427e");
    EXPECT_EQ(md5("The quick brown fox jumps over the lazy dog"), "9e107d9d372bb6826bd81d3542a419d6");
}
