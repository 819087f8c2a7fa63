#pragma once

#include <memory>
#include <string>

#include "platform/display/shapes.h"
#include "platform/files/json.h"

namespace app {

class Banner;
class MyScene;

// Leads grown-ups to the maker's other games. The file "moreapps.data" counts {times, rate}: uses, and how likely the
// banner is.
class MoreApps {
public:
    MoreApps(MyScene& context, platform::Group* parent, std::string url = "");  // "" = the address for this shop
    ~MoreApps();

    void show();
    bool isShowed() const { return view != nullptr; }

    static platform::Json getData();
    static void setData(platform::Json data);  // counts a use

private:
    void open();

    std::string url;
    std::unique_ptr<Banner> view;
};

}  // namespace app
