#pragma once

#include "app/lib/scene_helper.h"

namespace app {

// Stands in for the home screen as long as there is none.
class TestScene : public MyScene {
public:
    void onCreate() override;
    void onShow(Phase phase) override;

private:
    void addTitle();
    void addPlayButton();
    void addMusicButton();
};

}  // namespace app
