#pragma once

#include <string>

#include "lib/ui/popup.h"
#include "platform/dialogs/page_view.h"

namespace app {

class MyScene;

// A page from outside over the whole screen, with a title and a way back. It shows the page's text; what can't be shown
// here opens in the browser.
class Webview : public lib::Popup {
public:
    Webview(MyScene& context, const std::string& title, const std::string& address, double ratio = 1);

    void clearSelf() { removeSelf(); }

protected:
    void onRemove() override;

private:
    void addBar(const std::string& title, double ratio);
    void addBack(double ratio);
    void load();

    MyScene& context;
    std::string address;
    int request = 0;
    platform::Ref<platform::PageView> webview;
};

}  // namespace app
