#include "pomi_services/spare/movie_rect.h"

#include <stdexcept>

#include "lib/graphics/paint.h"
#include "platform/files/files.h"
#include "platform/program/events.h"
#include "platform/program/timer.h"

namespace pomi_services {

namespace {

platform::Ref<MovieTexture> open(const MovieOptions& options) {
    platform::Ref<MovieTexture> film = movieTextures() ? movieTextures()(options) : nullptr;
    if (!film) throw std::runtime_error("nothing here can play " + options.filename);
    return film;
}

}  // namespace

std::function<platform::Ref<MovieTexture>(const MovieOptions&)>& movieTextures() {
    static std::function<platform::Ref<MovieTexture>(const MovieOptions&)> maker;
    return maker;
}

MovieRect::MovieRect(MovieOptions given)
    : Rect(given.width, given.height), options(std::move(given)), film(open(options)) {
    show();
    if (options.x && options.y) setPosition(*options.x, *options.y);
}

MovieRect::~MovieRect() = default;

void MovieRect::show() { fill().changeTexture(film->texture()); }

void MovieRect::play() {
    if (playing || !film) return;
    film->play();
    playing = true;
    if (std::exchange(started, true)) return;
    platform::programEvents().listen<platform::FrameEvent>(
        this, [this](platform::FrameEvent& event) { enterFrame(event.time); });
}

void MovieRect::enterFrame(double time) {
    double before = std::exchange(prevtime, time);
    if (!playing) return;
    if (film->isActive()) {
        film->update(before < 0 ? 0 : time - before);
        return show();
    }
    complete = true;
    if (options.loop) reset();
    else stop();
}

void MovieRect::reset() {
    if (!playing) return;
    complete = false;
    film->stop();
    releaseLater(std::exchange(film, open(options)));
    prevtime = -1;
    film->play();
    film->update(0);
    show();
}

void MovieRect::pause() {
    if (!playing) return;
    playing = false;
    film->pause();
}

void MovieRect::stop() {
    if (std::exchange(hasStopped, true)) return;
    platform::Ref<MovieRect> kept(this);
    platform::programEvents().unlistenAll(this);
    playing = started = false;
    if (film) film->stop();
    if (options.listener) options.listener(complete);
    if (!options.preserve) dispose();
}

void MovieRect::dispose() {
    if (!playing) releaseLater(std::exchange(film, nullptr));
}

// The picture is still shown in this tick.
void MovieRect::releaseLater(platform::Ref<MovieTexture> old) {
    if (old) platform::startTimer(1, [old] {});
}

void MovieRect::onRemove() {
    playing = false;
    dispose();
}

FakeMovieRect::FakeMovieRect(const MovieOptions& options) : Rect(options.width, options.height) {
    std::size_t dot = options.filename.rfind('.');
    if (dot == std::string::npos) return;
    std::string picture = options.filename.substr(0, dot) + ".jpg";
    if (platform::files::exists(picture, options.baseDir)) lib::fillWithImagePaint(this, picture, options.baseDir);
}

}  // namespace pomi_services
