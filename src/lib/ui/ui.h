#pragma once

#include <functional>
#include <optional>
#include <string>
#include <variant>
#include <vector>

#include "lib/ui/button/filter.h"
#include "lib/ui/component.h"
#include "platform/display/shapes.h"

// Makes the buttons of all screens. What they look like is said here; how they feel is Button's and RuvoButton's.
namespace lib::ui {

class UiButton;

struct ButtonEvent {
    enum class Phase { press, release, releaseOut };
    Phase phase;
    UiButton* target;
};

using ButtonHandler = std::function<void(const ButtonEvent&)>;

// What most buttons do: the tap sound when they are pressed, and their work when they are let go. Either may be missing.
ButtonHandler tapThen(std::function<void()> tapSound, std::function<void()> act);

// Which component follows the finger.
enum class ButtonType { button, ruvoButton };

// A button as the screens know it.
class UiButton : public platform::Group {
public:
    ButtonHandler onEvent;
    bool stopReceiveTouchEvent = false;  // still shrinks under the finger, but tells nothing
    int id = 0;                          // for whoever made it

protected:
    struct Touch {
        ButtonType type;
        std::optional<double> overScale;
        Filter filter;
        bool canMoved = false;
        bool ensureReleased = false;
        std::string actionInfo;
    };
    UiButton() = default;
    void makeTouchable(Touch touch);
    void addTouchArea(platform::Point centre, Size size);

private:
    void tell(ButtonEvent::Phase phase);
};

// A plain rectangle in place of a picture.
struct PlainFace {
    double w = 0;
    double h = 0;
    platform::Color color;
};

struct ButtonOptions {
    std::string defaultImage;  // path of the resting image
    std::string over;          // a second image, kept hidden
    std::optional<double> overScale;
    double defaultScale = 1;
    std::optional<platform::Color> defaultColor, overColor;
    std::optional<PlainFace> rect;  // both faces are rectangles
    bool suffix = false;            // images at their natural size

    std::string text;
    double size = 20;
    std::string font = "sans bold";
    platform::Color textColor;
    double offset = 0;  // downwards
    bool emboss = false;

    ButtonHandler onEvent;
    ButtonType type = ButtonType::button;
    Filter filter;
    bool canMoved = false;        // ruvoButton: gives the press up when the finger moves away
    bool ensureReleased = false;  // button: a release that does not count is told as "releaseOut"
    double x = 0, y = 0;
    bool normalTouchBounds = false;      // no touch area beyond the image
    Size virtualTouchRange{200, 200};    // least size of the touch area
};

class ImageButton : public UiButton {
public:
    explicit ImageButton(const ButtonOptions& options);
    void setText(const std::string& text);

    platform::Ref<platform::Rect> defaultImage;
    platform::Ref<platform::Rect> over;
    platform::Ref<platform::Text> text;

private:
    void addLabel(platform::Ref<platform::Text>& label, const std::string& text, platform::Point at,
                  platform::Color color);

    ButtonOptions options;
    platform::Ref<platform::Text> highlight, shadow;
    platform::Ref<platform::Group> labelLayer;  // above the images, below the touch area
};

struct ImageEntry {
    std::string name;
    double xScale = 1;
    std::optional<double> yScale;  // default: xScale
    double offsetX = 0, offsetY = 0;
    std::optional<PlainFace> rect;
};

struct GroupButtonOptions {
    std::vector<ImageEntry> defaultList;
    std::vector<ImageEntry> overList;  // kept hidden
    std::optional<double> overScale;
    double defaultScale = 1;
    std::optional<Size> virtualTouchRange;  // no touch area beyond the images unless given
    ButtonHandler onEvent;
    ButtonType type = ButtonType::button;
    bool canMoved = false;
};

// A button drawn from several images; owners may draw more into its groups.
class GroupButton : public UiButton {
public:
    explicit GroupButton(const GroupButtonOptions& options);
    platform::Ref<platform::Group> defaultGroup;
    platform::Ref<platform::Group> over;
};

using SwitchFace = std::variant<ButtonOptions, GroupButtonOptions>;
struct SwitchOptions {
    bool swicthMode = false;  // the next button grows into place
    bool autoSwitch = true;   // a release shows the next button by itself
};

// A stack of buttons of which one shows. Positions count from 0.
class SwitchButton : public platform::Group {
public:
    SwitchButton(const std::vector<SwitchFace>& faces, SwitchOptions options);

    void switchToNext();  // the last one stays
    void switchBack();    // to the first; presses in progress are cancelled
    void setDefault(int index);
    void setTouchable(bool on);
    int curIdx() const { return current; }
    UiButton* button(int index) const;

private:
    std::vector<platform::Ref<UiButton>> buttons;
    SwitchOptions options;
    int current = 0;
};

// A button that is held: it shows another image while it is pressed.
class PushButton : public platform::Group {
public:
    using Handler = std::function<void(platform::TouchEvent&)>;
    struct Handlers {
        Handler onPress, onRelease, onEnsure, onCancel;
    };
    PushButton(const std::string& restingImage, const std::string& pressedImage, Handlers handlers);
};

// A text within a box, whose middle is x, y.
struct LabelOptions {
    std::string text;
    double x = 0, y = 0, width = 0, height = 0;
    platform::Align align = platform::Align::centre;
    double size = 20;
    std::string font = "sans bold";
    platform::Color color;
};
class Label : public platform::Group {
public:
    explicit Label(LabelOptions options);
    void setText(const std::string& content);
    void setTextColor(platform::Color color);

private:
    LabelOptions options;
    platform::Ref<platform::Text> text;
};

// Made and, with a parent, put on top of it.
platform::Ref<ImageButton> newButton(const ButtonOptions& options, platform::Group* parent = nullptr);
platform::Ref<GroupButton> newGroupButton(const GroupButtonOptions& options, platform::Group* parent = nullptr);
platform::Ref<SwitchButton> newSwitchButton(const std::vector<SwitchFace>& faces, SwitchOptions options = {},
                                            platform::Group* parent = nullptr);
platform::Ref<PushButton> newPushButton(const std::string& restingImage, const std::string& pressedImage,
                                        PushButton::Handlers handlers, platform::Group* parent = nullptr);
platform::Ref<Label> newLabel(const LabelOptions& options, platform::Group* parent = nullptr);

}  // namespace lib::ui
