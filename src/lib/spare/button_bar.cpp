/*
 * Builds one group per entry with two looks in it, waiting and chosen, and shows one of the two. A
 * touch that begins on a group goes through selectById() and then calls the entry's onPress. A
 * button's index in the list serves as its id throughout. Selecting from code, as the constructor
 * does at its end, changes the looks but calls no onPress.
 */
#include "lib/spare/button_bar.h"

#include "lib/ui/image_maker.h"

namespace lib::ui {

using platform::Group;
using platform::Ref;
using platform::TouchEvent;
using platform::TouchPhase;

namespace {

constexpr double touchSize = 200;  // at least

Ref<Group> newLook(const std::string& image, const std::vector<std::string>& members,
                   const std::optional<platform::Color>& color) {
    auto look = platform::make<Group>();
    auto addPicture = [&](const std::string& path) {
        Ref<platform::Rect> picture = imageMaker()(path);
        // A path that yields no picture is passed over, and the look does with the others.
        if (!picture) return;
        if (color) picture->setFillColor(*color);
        look->insert(picture);
    };
    addPicture(image);
    for (const std::string& member : members) addPicture(member);
    return look;
}

}  // namespace

ButtonBar::ButtonBar(const std::vector<Entry>& entries, Mode mode) {
    for (const Entry& entry : entries) {
        // The size before add() is this entry's index. If several are marked, the last one wins.
        if (entry.selected) chosenAtFirst = static_cast<int>(buttons.size());
        add(entry, mode);
    }
    // Needed even when no entry is marked: selecting -1 hides the chosen looks.
    resetTableView();
}

void ButtonBar::add(const Entry& entry, Mode mode) {
    auto place = Group::add<Group>();
    place->setPosition(entry.x, entry.y);
    Button button{place, newLook(entry.defaultImage, entry.defaultMembers, entry.color),
                  newLook(entry.overImage, entry.overMembers, entry.color), entry.onPress};
    button.over->setPosition(entry.offsetX, entry.offsetY);
    place->insert(button.waiting);
    place->insert(button.over);
    if (!entry.normalTouchBounds) {
        // A look of 120 by 260 gets an area of 200 by 260. It is not drawn, but still takes
        // touches.
        auto area = place->add<platform::Rect>(std::max(touchSize, button.waiting->width()),
                                               std::max(touchSize, button.waiting->height()));
        area->setVisible(false);
        area->setHitTestable(true);
    }

    // The id is read before the button joins the list. The function keeps this index and no
    // reference, since the list may move its elements as it grows.
    place->listen<TouchEvent>(this, [this, mode, id = static_cast<int>(buttons.size())](TouchEvent& event) {
        if (event.phase != TouchPhase::began) return mode == Mode::buttons;
        if (mode == Mode::buttons) platform::touches().setFocus(buttons[static_cast<std::size_t>(id)].place, event.id);
        selectById(id);
        // A copy keeps the function alive while it runs, whatever becomes of the list.
        if (auto press = buttons[static_cast<std::size_t>(id)].onPress) press(event);
        return mode == Mode::buttons;
    });
    buttons.push_back(std::move(button));
}

void ButtonBar::selectById(int id) {
    // Any id out of range means none: with three buttons, 3 and -1 both leave all of them waiting.
    chosen = id >= 0 && id < static_cast<int>(buttons.size()) ? id : -1;
    for (std::size_t i = 0; i < buttons.size(); ++i) {
        const bool isChosen = static_cast<int>(i) == chosen;
        buttons[i].waiting->setVisible(!isChosen);
        buttons[i].over->setVisible(isChosen);
    }
}

void ButtonBar::selectAgain() {
    if (chosen < 0) return;
    const Button& button = buttons[static_cast<std::size_t>(chosen)];
    TouchEvent event;
    event.target = button.place;
    // Lets onPress tell this call from a real touch.
    event.fake = true;
    if (auto press = button.onPress) press(event);
}

void ButtonBar::scaleChildren(double factor) {
    for (const Button& button : buttons) button.place->scale(factor, factor);
}

Ref<ButtonBar> newButtonBar(const std::vector<ButtonBar::Entry>& entries, ButtonBar::Mode mode, Group* parent) {
    auto bar = platform::make<ButtonBar>(entries, mode);
    if (parent) parent->insert(bar);
    return bar;
}

}  // namespace lib::ui
