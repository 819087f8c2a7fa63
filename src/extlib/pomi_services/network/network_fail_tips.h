#pragma once

#include <functional>
#include <string>

#include "platform/display/display.h"

namespace pomi_services::network_fail_tips {

// Says that a request failed. One popup at a time: while it is up, further failures leave it as it is.
platform::Group* create(const std::string& text, std::function<void()> tapSound = nullptr,
                        std::function<void()> onClose = nullptr);

}  // namespace pomi_services::network_fail_tips
