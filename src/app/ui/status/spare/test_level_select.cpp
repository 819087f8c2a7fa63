#include "app/ui/status/spare/test_level_select.h"

#include "lib/assets.h"
#include "lib/screen.h"
#include "lib/ui/popup.h"
#include "lib/ui/ui.h"

namespace app {

namespace screen = lib::screen;

void test_level_select::createTestLevelList(std::function<void(int)> onSelect) {
    constexpr int rows = 5, columns = 7;
    constexpr double margin = 400, edge = 100;
    auto popup = platform::stage()->add<lib::Popup>(lib::PopupOptions{.dimming = 0.2});
    popup->name = "test levels";
    const double width = screen::RW - margin, height = screen::RH - margin;
    auto sheet = popup->selectGroup->add<platform::Rect>(width, height);
    sheet->cornerRadius = 36;
    sheet->strokeWidth = 20;
    sheet->strokeColor = {1, 0, 0, 1};

    auto addButton = [popup = popup.get()](const std::string& name, double x, double y, std::function<void()> act) {
        lib::ui::ButtonOptions options;
        options.defaultImage = lib::image("/scene/common/close.png");
        options.x = x;
        options.y = y;
        options.onEvent = lib::ui::tapThen({}, [popup, act = std::move(act)] {
            popup->removeSelf();
            if (act) act();
        });
        auto button = lib::ui::newButton(options, popup->selectGroup);
        button->name = name;
        return button;
    };
    addButton("close", width / 2, -height / 2, {});
    for (int i = 0; i < rows * columns; ++i) {
        const double x = (i % columns + 0.5) * (width - 2 * edge) / columns + edge - width / 2;
        const double y = (i / columns + 0.5) * (height - 2 * edge) / rows + edge - height / 2;
        const std::string number = std::to_string(i + 1);
        auto button = addButton(number, x, y, [onSelect, i] { onSelect(i + 1); });
        auto label = button->add<platform::Text>(number, platform::TextOptions{"sans bold", 108});
        label->setFillColor({0, 0, 1, 0.8f});
    }
}

}  // namespace app
