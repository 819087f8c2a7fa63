/*
 * Builds buttons and labels from option structs. The button classes put their pictures together
 * first and then attach a touch component, whose callbacks for UiButton pass through tell() to the
 * replaceable onEvent. SwitchButton stacks several such buttons, shows one at a time and wraps
 * their handlers to move on. PushButton instead gives its handlers straight to the component,
 * together with a change of picture. The makers at the end create an object and, if a parent is
 * given, insert it there.
 */
#include "lib/ui/ui.h"

#include <algorithm>

#include "lib/graphics/display_ext.h"
#include "lib/ui/component/button.h"
#include "lib/ui/component/ruvo_button.h"
#include "lib/ui/image_maker.h"
#include "platform/display/transition.h"

namespace lib::ui {

using platform::Color;
using platform::Rect;
using platform::Text;
using platform::TouchEvent;
using Phase = ButtonEvent::Phase;

namespace {

Ref<Rect> newPlainFace(const PlainFace& face) {
    auto made = platform::make<Rect>(face.w, face.h);
    made->setFillColor(face.color);
    return made;
}

// A missing picture leaves a pale square, so that the button can be found and pressed.
Ref<Rect> newFace(const std::string& path, const std::optional<PlainFace>& plain, bool atNaturalSize = false) {
    // A plain face wins over the path, which is then not loaded at all.
    if (plain) return newPlainFace(*plain);
    // Natural size goes straight to the platform and passes by the program's own imageMaker().
    Ref<Rect> image = atNaturalSize ? platform::newImage(path) : imageMaker()(path);
    return image ? image : newPlainFace({100, 100, {1, 1, 1, 0.5}});
}

void fillGroup(Group* group, const std::vector<ImageEntry>& entries) {
    // Entries are inserted in order, so later pictures lie over earlier ones.
    for (const ImageEntry& entry : entries) {
        Ref<Rect> image = newFace(entry.name, entry.rect);
        image->setPosition(entry.offsetX, entry.offsetY);
        image->setScale(entry.xScale, entry.yScale.value_or(entry.xScale));
        group->insert(image);
    }
}

}  // namespace

// ---- What all buttons share ----

ButtonHandler tapThen(std::function<void()> tapSound, std::function<void()> act) {
    // The sound comes on press and the action on release; other phases, such as releaseOut, do
    // nothing.
    return [tapSound = std::move(tapSound), act = std::move(act)](const ButtonEvent& event) {
        if (event.phase == Phase::press && tapSound) tapSound();
        if (event.phase == Phase::release && act) act();
    };
}

void UiButton::tell(Phase phase) {
    // The flag is read at each event, so a button silenced between press and release does not tell
    // the release.
    if (stopReceiveTouchEvent || !onEvent) return;
    auto handler = onEvent;  // it may be replaced while it runs
    handler({phase, this});
}

void UiButton::makeTouchable(Touch touch) {
    auto press = [this](TouchEvent&) { tell(Phase::press); };
    auto release = [this](TouchEvent&) { tell(Phase::release); };
    // This branch tells press and release only; releaseOut belongs to the plain Button below.
    if (touch.type == ButtonType::ruvoButton) {
        RuvoButton::Params params{.filter = touch.filter, .tap = touch.canMoved, .actionInfo = touch.actionInfo};
        // Set only when given, so that the component's own default stays in force otherwise.
        if (touch.overScale) params.overScale = *touch.overScale;
        params.onPress = press;
        params.onRelease = release;
        Component::add<RuvoButton>(this, std::move(params));
        return;
    }
    Button::Params params{.filter = touch.filter, .actionInfo = touch.actionInfo};
    if (touch.overScale) params.overScale = *touch.overScale;
    params.onPress = press;
    params.onRelease = release;
    // Without this wish the component gets no `ensure` callback, and releaseOut is never told.
    if (touch.ensureReleased) params.ensure = [this](TouchEvent&) { tell(Phase::releaseOut); };
    Component::add<Button>(this, std::move(params));
}

// The area is not drawn but can be hit, so it widens the button without changing its looks.
void UiButton::addTouchArea(Point centre, Size size) {
    auto area = add<Rect>(size.width, size.height);
    area->setPosition(centre);
    area->setVisible(false);
    area->setHitTestable(true);
}

// ---- A picture, perhaps with a label ----

ImageButton::ImageButton(const ButtonOptions& given) : options(given) {
    defaultImage = newFace(options.defaultImage, options.rect, options.suffix);
    defaultImage->setScale(options.defaultScale, options.defaultScale);
    if (options.defaultColor) defaultImage->setFillColor(*options.defaultColor);
    insert(defaultImage);
    if (!options.over.empty()) {
        double scale = options.overScale.value_or(1);
        over = newFace(options.over, options.rect, options.suffix);
        over->setScale(scale, scale);
        // The second picture starts hidden on top of the first.
        over->setVisible(false);
        if (options.overColor) over->setFillColor(*options.overColor);
        insert(over);
    }
    // Added after the pictures, so that labels lie above them; a layer of its own lets setText()
    // clear the texts without touching the pictures.
    labelLayer = add<Group>();
    if (!options.text.empty()) setText(options.text);

    onEvent = options.onEvent;
    makeTouchable({options.type, options.overScale, options.filter, options.canMoved, options.ensureReleased,
                   "bttn " + options.defaultImage});
    setPosition(options.x, options.y);
    if (options.normalTouchBounds) return;
    // The area is never smaller than the drawn picture: a picture 100 wide at scale 1.2 with a
    // wished width of 80 gets 120.
    addTouchArea({}, {std::max(options.virtualTouchRange.width, defaultImage->width() * options.defaultScale),
                      std::max(options.virtualTouchRange.height, defaultImage->height() * options.defaultScale)});
}

void ImageButton::setText(const std::string& content) {
    // The texts are made anew each time, so a pointer to an earlier label no longer leads to what
    // is shown.
    labelLayer->removeChildren();
    const Color& color = options.textColor;
    if (options.emboss) {
        // White text has a mean of 1 and counts as bright: its highlight gets alpha 20/255 and its
        // shadow 128/255. Text with a mean of 0.4 is dark and gets 140/255 and 20/255, so the
        // stronger edge is the one that contrasts.
        bool isBright = (color.r + color.g + color.b) / 3 > 127 / 255.0;
        constexpr float faint = 20 / 255.0f, half = 128 / 255.0f, strong = 140 / 255.0f;
        addLabel(highlight, content, {1.5, 1.5}, {1, 1, 1, isBright ? faint : strong});
        addLabel(shadow, content, {-1, -1}, {0, 0, 0, isBright ? half : faint});
    }
    // Added last, to lie over highlight and shadow.
    addLabel(text, content, {}, color);
}

void ImageButton::addLabel(Ref<Text>& label, const std::string& content, Point at, Color color) {
    label = labelLayer->add<Text>(content, platform::TextOptions{.font = options.font, .size = options.size});
    // The offset applies to all three texts alike, which keeps the distance between them.
    label->setPosition(at.x, at.y + options.offset);
    label->setFillColor(color);
}

// ---- Several pictures ----

GroupButton::GroupButton(const GroupButtonOptions& options) {
    defaultGroup = add<Group>();
    defaultGroup->setScale(options.defaultScale, options.defaultScale);
    fillGroup(defaultGroup, options.defaultList);
    if (!options.overList.empty()) {
        double scale = options.overScale.value_or(1);
        over = add<Group>();
        over->setScale(scale, scale);
        over->setVisible(false);
        fillGroup(over, options.overList);
    }
    onEvent = options.onEvent;
    makeTouchable({.type = options.type, .overScale = options.overScale, .canMoved = options.canMoved});
    // Without a range, no extra area is added and the pictures alone offer something to touch.
    if (options.virtualTouchRange) addTouchArea({}, *options.virtualTouchRange);
}

// ---- A stack of buttons ----

SwitchButton::SwitchButton(const std::vector<SwitchFace>& faces, SwitchOptions options) : options(options) {
    for (const SwitchFace& face : faces) {
        if (auto* image = std::get_if<ButtonOptions>(&face)) buttons.push_back(newButton(*image));
        else buttons.push_back(newGroupButton(std::get<GroupButtonOptions>(face)));
    }
    for (std::size_t i = 0; i < buttons.size(); ++i) {
        auto place = add<Group>();  // that grows, while a finger may press the button already
        // The group takes over the button's position and the button moves to its origin, so that
        // scaling the group grows the button around its own place.
        place->setPosition(buttons[i]->position());
        buttons[i]->setPosition(0, 0);
        place->insert(buttons[i]);
        // setDefault() finds the button to show by this id, so it must stay equal to the index.
        buttons[i]->id = static_cast<int>(i);
        buttons[i]->setVisible(i == 0);
        bool isLast = i + 1 == buttons.size();
        // The last button has nothing to move on to and keeps its handler as it is.
        if (isLast || !options.autoSwitch) continue;
        // The earlier handler is kept inside the new one. Assigning onEvent again later would
        // replace both and end the automatic switching.
        buttons[i]->onEvent = [this, own = buttons[i]->onEvent](const ButtonEvent& event) {
            // Switching comes first, so the button's own handler already finds the next face
            // showing and may call switchBack().
            if (event.phase == Phase::release) switchToNext();
            if (own) own(event);
        };
    }
}

UiButton* SwitchButton::button(int index) const {
    // An index out of range gives nullptr, by which switchToNext() knows that it stands at the
    // end.
    return index >= 0 && index < static_cast<int>(buttons.size()) ? buttons[index].get() : nullptr;
}

void SwitchButton::switchToNext() {
    UiButton* next = button(current + 1);
    if (!next) return;
    setDefault(current + 1);
    if (!options.swicthMode) return;
    Group* place = next->parent();
    // A growth still running on this group would go on changing the scale set below.
    platform::cancelTransitions(place);
    place->setScale(0.1, 0.1);
    platform::transitionTo(place, {{platform::Field::xScale, 1}, {platform::Field::yScale, 1}}, {.time = 200});
}

void SwitchButton::switchBack() {
    if (current == 0) return;
    UiButton* shown = button(current);
    setDefault(0);
    // Both the face that was showing and the one that returns may have a touch under way, which
    // must not act after the change.
    if (shown) cancelAllTouchEvent(shown);
    cancelAllTouchEvent(buttons[0]);
}

void SwitchButton::setDefault(int index) {
    for (const auto& each : buttons) each->setVisible(each->id == index);
    current = index;
}

void SwitchButton::setTouchable(bool on) {
    // This only silences tell(); the faces stay visible and their components stay attached.
    for (const auto& each : buttons) each->stopReceiveTouchEvent = !on;
}

// ---- A button that is held ----

PushButton::PushButton(const std::string& restingImage, const std::string& pressedImage, Handlers handlers) {
    Ref<Rect> resting = newFace(restingImage, {}), pressed = newFace(pressedImage, {});
    insert(resting);
    insert(pressed);
    pressed->setVisible(false);
    // Wraps a handler so that the picture changes before it runs. The pictures change even when no
    // handler was given.
    auto show = [resting, pressed](bool isPressed, Handler handler) -> Handler {
        return [=](TouchEvent& event) {
            resting->setVisible(!isPressed);
            pressed->setVisible(isPressed);
            if (handler) handler(event);
        };
    };
    // Release, ensure and cancel all bring back the resting picture; if one were left out, the
    // button could go on looking pressed.
    Component::add<Button>(this, {.overScale = 1,
                                  .onPress = show(true, handlers.onPress),
                                  .onRelease = show(false, handlers.onRelease),
                                  .ensure = show(false, handlers.onEnsure),
                                  .onCancel = show(false, handlers.onCancel)});
}

// ---- A text in its box ----

Label::Label(LabelOptions given) : options(std::move(given)) {
    setPosition(options.x, options.y);
    // Made empty, because setText() below both fills it and works out its place from the measured
    // width.
    text = add<Text>("", platform::TextOptions{
                             .font = options.font, .size = options.size, .wrapWidth = options.width, .align = options.align});
    setTextColor(options.color);
    setText(options.text);
}

void Label::setText(const std::string& content) {
    text->setText(content);
    // Half of the free width. A text 120 wide in a box of 200 gives 40: aligned left, its centre
    // goes to -40 and its left edge to -100, the edge of the box.
    const double room = (options.width - text->width()) / 2;
    text->setX(options.align == platform::Align::left ? -room : options.align == platform::Align::right ? room : 0);
}

void Label::setTextColor(Color color) { text->setFillColor(color); }

// ---- Makers ----

namespace {

template <class Made, class... Arguments>
Ref<Made> makeIn(Group* parent, Arguments&&... arguments) {
    auto made = platform::make<Made>(std::forward<Arguments>(arguments)...);
    // Without a parent, the returned Ref is what keeps the new object, so the caller must hold it
    // or insert it.
    if (parent) parent->insert(made);
    return made;
}

}  // namespace

Ref<ImageButton> newButton(const ButtonOptions& options, Group* parent) { return makeIn<ImageButton>(parent, options); }

Ref<GroupButton> newGroupButton(const GroupButtonOptions& options, Group* parent) {
    return makeIn<GroupButton>(parent, options);
}

Ref<SwitchButton> newSwitchButton(const std::vector<SwitchFace>& faces, SwitchOptions options, Group* parent) {
    return makeIn<SwitchButton>(parent, faces, options);
}

Ref<PushButton> newPushButton(const std::string& restingImage, const std::string& pressedImage,
                              PushButton::Handlers handlers, Group* parent) {
    return makeIn<PushButton>(parent, restingImage, pressedImage, std::move(handlers));
}

Ref<Label> newLabel(const LabelOptions& options, Group* parent) { return makeIn<Label>(parent, options); }

}  // namespace lib::ui
