/*
 * Keeps one text object, empty until the first render, and only exchanges its string, so a colour
 * once set needs no repeating.
 */
#include "app/ui/components/number_pager_for_pager_slide_view.h"

#include "lib/screen.h"

namespace app {

NumberPager::NumberPager(double fontSize, std::string between)
    : between(std::move(between)),
      text(add<platform::Text>("", platform::TextOptions{.font = "sans bold", .size = lib::ppi(fontSize)})) {}

void NumberPager::render(int page, int total) { text->setText(std::to_string(page) + between + std::to_string(total)); }

}  // namespace app
