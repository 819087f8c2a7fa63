#pragma once

#include <functional>
#include <string>

#include "platform/display/display.h"

namespace pomi_services::network_fail_tips {

struct Images {
    std::string frame = "assets/images/scene/webview/ui7-kuang-1-1.png";
    std::string icon = "assets/images/scene/webview/ui7-icon-1-1.png";
    std::string close = "assets/images/scene/common/ui7-icon-x.png";
};

// Says that a request failed. One popup at a time: while it is up, further failures leave it as it is.
platform::Group* create(const std::string& text, std::function<void()> tapSound = nullptr,
                        std::function<void()> onClose = nullptr, const Images& images = {});

}  // namespace pomi_services::network_fail_tips
