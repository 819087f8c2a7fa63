#include "lib/spare/toast.h"

#include "lib/screen.h"
#include "platform/display/shapes.h"
#include "platform/program/timer.h"

namespace lib::toast {
namespace {

constexpr double fromEdge = 16;

double middleOf(Gravity gravity, double height) {
    switch (gravity) {
        case Gravity::top: return screen::T + fromEdge + height / 2;
        case Gravity::bottom: return screen::B - fromEdge - height / 2;
        case Gravity::center: break;
    }
    return screen::CY;
}

}  // namespace

void show(const std::string& text, Options options) {
    static platform::Weak<platform::Group> shown;
    if (platform::Ref<platform::Group> before = shown.get()) before->removeSelf();

    auto message = platform::stage()->add<platform::Group>();
    shown = message;
    auto words = platform::make<platform::Text>(text, platform::TextOptions{.size = 20});
    auto box = message->add<platform::Rect>(words->width() + 32, words->height() + 10);
    box->cornerRadius = 32;
    box->setFillColor({0.5, 0.5, 0.5, 1});
    message->insert(words);
    message->setAlpha(0.75);
    message->setPosition(screen::CX, middleOf(options.gravity, box->height()));
    platform::startTimer(static_cast<double>(options.duration), [message] { message->removeSelf(); });
}

}  // namespace lib::toast
