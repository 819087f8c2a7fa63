#pragma once

#include "app/devscenes/base.h"
#include "app/ui/scene_build/pages/preview_page.h"
#include "platform/input/touch.h"

namespace app {

// A slab falls onto a bar, and the log tells when they meet.
class TestTestCollision : public TestBase {
public:
    TestTestCollision() : TestBase("TestTestCollision") {}

private:
    void init() override;
};

// A machine that runs behind a screen.
class TestPreview : public TestBase {
public:
    TestPreview() : TestBase("TestPreview") {}
    void clearSelf() override;

private:
    void init() override;
    platform::Ref<PreviewPage> page;
};

// What a touch and a tap on one thing tell: its bounds are outlined, its middle is marked.
class TestTouchTap : public TestBase {
public:
    TestTouchTap() : TestBase("TestTouchTap") {}

private:
    void init() override;
};

}  // namespace app
