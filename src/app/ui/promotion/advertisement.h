#pragma once

#include <memory>

#include "platform/display/shapes.h"
#include "platform/files/json.h"

namespace app {

class MyScene;

// A letter for grown-ups on the home screen. It only shows what the server has sent; behind the gate it opens a page,
// three times at most. The file "ad.cache" keeps the count: {open_times, current: {id, touch_times}, ad}.
class Advertisement : public std::enable_shared_from_this<Advertisement> {
public:
    struct Options {
        platform::Group* parent = nullptr;
        double x = 0, y = 0;
        double ratio = 1;
    };
    static std::shared_ptr<Advertisement> create(MyScene& context, const Options& options);

    void updateOpenTimes();  // the home screen was opened; every tenth time the server is asked for news
    int getOpenTimes() const;
    int updateTouchTimes();  // the gate was passed once more; answers how often
    void get();
    void updateIcon();
    void showAd();

private:
    Advertisement(MyScene& context, const Options& options);
    void addIcon(const Options& options);
    void openGate();
    void keep(const platform::Json& ad);

    MyScene& context;
    double ratio;
    platform::Ref<platform::Group> icon;
};

}  // namespace app
