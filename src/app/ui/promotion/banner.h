#pragma once

#include <functional>
#include <memory>
#include <string>

#include "app/ui/psd_ui_manager.h"
#include "platform/files/json.h"

namespace app {

class MyScene;

// A strip for grown-ups at the right edge of the home screen. It waits outside until it is shown; behind the gate it
// does what it is for.
class Banner {
public:
    // The folder holds its layout and its pictures, one for a language or one for all.
    Banner(MyScene& context, platform::Group* parent, const std::string& folder, std::function<void()> onPass);

    void show();  // slides in
    void hide() { view()->setVisible(false); }
    platform::DisplayObject* view() const { return uiMgr->layout.get(); }

private:
    void addWord(const std::string& folder);

    MyScene& context;
    std::unique_ptr<PsdUiManager> uiMgr;
    platform::Point initPos;  // where it rests
};

// A whole number from 1 to 100 is drawn: shown so often in a hundred.
bool isDrawn(double rate);

// The counters of a banner, by name. What a file lacks has its first value.
platform::Json loadCounters(const std::string& file, const platform::Json& first);

}  // namespace app
