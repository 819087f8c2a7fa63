#include <gtest/gtest.h>

#include "pomi_services/spare/movie_rect.h"
#include "support/test_folders.h"

using namespace pomi_services;

namespace {

// A film of three pictures, a tick each.
struct Film : MovieTexture {
    platform::Ref<platform::Texture> texture() override { return picture; }
    bool isActive() const override { return left > 0; }
    void update(double) override { --left; }
    void play() override { ++plays; }
    void pause() override {}
    void stop() override {}

    const std::uint8_t white[4] = {255, 255, 255, 255};
    platform::Ref<platform::Texture> picture = platform::Texture::fromPixels(1, 1, white);
    int left = 3, plays = 0;
};

TEST(Movie, PlaysToItsEndAndTellsSo) {
    TestFolders folders;
    ASSERT_TRUE(platform::loop().start(folders.settings()));
    EXPECT_THROW(platform::make<MovieRect>(MovieOptions{.filename = "a.mp4"}), std::runtime_error) << "nothing plays films";

    auto film = platform::make<Film>();
    movieTextures() = [&](const MovieOptions&) { return film; };
    std::string told;
    auto movie = platform::stage()->add<MovieRect>(MovieOptions{
        .width = 40, .height = 30, .listener = [&](bool isCompleted) { told += isCompleted ? "end" : "stop"; }});
    movie->play();
    for (int i = 0; i < 10; ++i) platform::loop().tick();
    EXPECT_EQ(film->plays, 1);
    EXPECT_EQ(told, "end");
    movieTextures() = nullptr;
    movie->removeSelf();
    platform::loop().end();
}

}  // namespace
