#pragma once

#include <functional>
#include <string>
#include <vector>

#include "app/ui/status/spare/camera_capture/covers.h"
#include "platform/dialogs/text_box.h"
#include "platform/input/spare/photos.h"

// Takes a picture from the photo library or the camera and frames it. Nothing in the game asks for one yet.
namespace app::capture {

class Page;

// The way from a source to a framed picture. It lies above everything else and asks for the library at once. Where
// there is none, it says so and is gone.
class Capture : public platform::Group {
public:
    // The picture, or nothing when the player chose none.
    using Callback = std::function<void(platform::Ref<platform::DisplayObject>)>;
    static platform::Ref<Capture> open(const std::string& coverType, Callback onComplete = {});

    void registerCallBack(Callback callback) { onCompleteCalls.push_back(std::move(callback)); }
    void onComplete(const platform::Ref<platform::DisplayObject>& picture);
    void callAlbum();
    void callCamera();
    void editPicture(platform::Ref<platform::Group> picture, bool isFromAlbum);
    void showMenu();
    Page* page() const { return present.get(); }

    const std::string coverType;

    explicit Capture(std::string coverType) : coverType(std::move(coverType)) {}  // see open()

private:
    void change(platform::Ref<Page> page);
    std::vector<Callback> onCompleteCalls;
    platform::Ref<Page> present;
};

// One of its pages: a picture under a cover, and buttons.
class Page : public platform::Group {
protected:
    explicit Page(Capture& capture) : capture(capture) {}
    platform::Ref<platform::Group> addButton(const char* name, const std::string& picture, platform::Point at,
                                             std::function<void()> onRelease);
    void hideButtons();

    Capture& capture;
    platform::Ref<Cover> cover;

private:
    std::vector<platform::Ref<platform::Group>> buttons;
};

// What the camera sees, until a picture is taken.
class CameraUI : public Page {
public:
    explicit CameraUI(Capture& capture);
    void turnCamera();

private:
    void showPicture();
    void take();
    void edit();
    platform::PhotoSource::Camera dir = platform::PhotoSource::Camera::back;
    platform::Ref<platform::Group> camera;
    platform::Ref<platform::Rect> bottom, front;
};

// Where the picture is framed.
class EditUI : public Page {
public:
    EditUI(Capture& capture, platform::Ref<platform::Group> picture, bool isFromAlbum);
    void setOpacityText(const std::string& text);  // of the field; what is no number becomes "0.25"

private:
    void finish();
    void complete();
    platform::Ref<platform::Group> photo;
    platform::Ref<platform::TextBox> textField;
};

// Camera or library?
class CaptureSelectMenu : public Page {
public:
    explicit CaptureSelectMenu(Capture& capture);
};

}  // namespace app::capture
