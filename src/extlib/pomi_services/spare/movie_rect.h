#pragma once

#include <functional>
#include <optional>
#include <string>

#include "platform/display/shapes.h"

namespace pomi_services {

// A film that plays into a texture. What can play films makes such objects.
class MovieTexture : public platform::Object {
public:
    virtual platform::Ref<platform::Texture> texture() = 0;  // its present picture
    virtual bool isActive() const = 0;                       // the film is not over
    virtual void update(double ms) = 0;
    virtual void play() = 0;
    virtual void pause() = 0;
    virtual void stop() = 0;
};

struct MovieOptions {
    double width = 0, height = 0;
    std::optional<double> x, y;
    std::string filename;
    platform::Folder baseDir = platform::Folder::resource;
    int channel = 0;  // of its sound
    bool loop = false;
    bool preserve = false;  // it stays ready after its end
    std::function<void(bool isCompleted)> listener;  // it was stopped
};

// Makes the films of MovieRect. Empty where nothing can play them.
std::function<platform::Ref<MovieTexture>(const MovieOptions&)>& movieTextures();

// A rectangle in which a film plays. Making one throws where nothing can play films: FakeMovieRect stands in there.
class MovieRect : public platform::Rect {
public:
    explicit MovieRect(MovieOptions options);

    void play();
    void pause();
    void stop();   // for good
    void reset();  // from the beginning, while it plays
    void dispose();  // lets go of the film, unless it plays

protected:
    ~MovieRect() override;
    void onRemove() override;

private:
    void enterFrame(double time);
    void show();
    void releaseLater(platform::Ref<MovieTexture> film);

    MovieOptions options;
    platform::Ref<MovieTexture> film;
    double prevtime = -1;
    bool hasStopped = false, playing = false, started = false, complete = false;
};

// The same without a film: the picture of the same name (".jpg"), if there is one.
class FakeMovieRect : public platform::Rect {
public:
    explicit FakeMovieRect(const MovieOptions& options);
    void play() {}
    void pause() {}
    void stop() {}
    void reset() {}
    void dispose() {}
    void enterFrame() {}
};

}  // namespace pomi_services
