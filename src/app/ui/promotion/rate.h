#pragma once

#include <functional>
#include <memory>

#include "platform/display/shapes.h"
#include "platform/files/json.h"

namespace app {

class Banner;
class MyScene;

// Asks grown-ups now and then whether the game is liked. The file "rate.data" counts {times, tryTimes, rate}: uses,
// openings of the home screen, and how likely the banner is.
class Rate {
public:
    Rate(MyScene& context, platform::Group* parent);  // counts an opening
    ~Rate();

    void show();
    bool checkCanShowMoreApps() const;  // the other banner takes the days on which this one stays away
    bool isShowed() const { return view != nullptr; }

    static platform::Json getData();
    static void setData(platform::Json data);                  // counts a use
    static void updateTryTimes(platform::Json& data);          // counts an opening

private:
    void ask();

    MyScene& context;
    std::shared_ptr<Banner> view;
    int tryTimes = 0;
};

// What opens the program's page in a shop. Empty where the platform has none.
std::function<void()>& marketUtil();

}  // namespace app
