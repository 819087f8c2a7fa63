#pragma once

#include <functional>

#include "platform/display/display.h"

// The curtain behind which screens change: the leaving one raises it, the arriving one lowers it when it is ready.
namespace app::loading {

// Covers everything at once and calls back after the delay. While one is up, a second call does nothing at all: a
// double tap changes the screen once. It shows the usual picture, or this view. Answers the curtain that is up.
platform::Group* start(double delay = 500, std::function<void()> callback = nullptr,
                       platform::Ref<platform::Group> view = nullptr);
// Fades it out, then calls back; at once when there is none.
void destroy(std::function<void()> callback = nullptr);
bool isUp();

}  // namespace app::loading
