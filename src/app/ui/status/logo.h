#pragma once

#include <functional>

// The white screen with the maker's sign that covers the start.
namespace app::logo {

void show();
// Stays for another second, fades, and calls back when it is gone. At once when there is none.
void destroy(std::function<void()> callback = nullptr);
bool isShown();

}  // namespace app::logo
