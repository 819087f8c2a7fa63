/*
 * Presses buttons with simulated fingers and compares the order of the callbacks, kept as a short
 * string, with the order expected. The Buttons fixture attaches the button components to bare
 * rectangles, and each handler writes the button's name and a sign. The Factory fixture goes
 * through the functions that build finished buttons, switches, bars and labels. Scale, visibility
 * and the return value of a press are checked between the finger's steps, so the order of down,
 * to, up and ticks is part of each test.
 */
#include "lib/spare/button_bar.h"
#include "lib/system/action_trail.h"
#include "lib/system/timer_manager.h"
#include "lib/system/touch_blocker.h"
#include "lib/ui/component/button.h"
#include "lib/ui/component/ruvo_button.h"
#include "lib/ui/ui.h"
#include "lib/ui/widget.h"
#include "support/finger.h"

using namespace lib;
using platform::Rect;
using platform::TouchEvent;

namespace {

// Each handler made here keeps a pointer to this object, so the log must stay where it is for as
// long as a button may call back. The word is captured by value because callers pass temporaries.
struct Log {
    std::string text;
    auto add(std::string word) {
        return [this, word](TouchEvent&) { text += word + " "; };
    }
};

class Buttons : public OnStage {
protected:
    // The sign after the name tells which callback ran: "+" for press, "!" for release, "-" for
    // ensure and "x" for cancel. The last two are set behind if constexpr, so a Kind whose Params
    // lack those fields still compiles.
    template <class Kind>
    platform::Ref<Rect> newButton(const std::string& name, double x, typename Kind::Params params = {}) {
        auto rect = show<Rect>(x, 100, 100, 100);
        params.onPress = log.add(name + "+");
        params.onRelease = log.add(name + "!");
        if constexpr (std::is_same_v<Kind, Button>) {
            params.ensure = log.add(name + "-");
            params.onCancel = log.add(name + "x");
        }
        Component::add<Kind>(rect.get(), params);
        return rect;
    }
    Log log;
};

// The rectangle reaches from 50 to 150, so 300 lies outside and 110 inside. Sliding out and back
// changes the scale both times but adds no second "a+" to the log. A release outside gives "a-"
// instead of "a!", and a cancelled touch gives "ax".
TEST_F(Buttons, ShrinksWhileTheFingerIsOnItAndActsOnce) {
    auto a = newButton<Button>("a", 100);
    EXPECT_TRUE(finger.down(100, 100));
    EXPECT_DOUBLE_EQ(a->xScale(), 0.96);
    finger.to(300, 100);
    EXPECT_DOUBLE_EQ(a->xScale(), 1);
    finger.to(110, 100);
    EXPECT_DOUBLE_EQ(a->xScale(), 0.96);
    finger.up();
    EXPECT_DOUBLE_EQ(a->xScale(), 1);
    EXPECT_EQ(log.text, "a+ a! ");

    finger.down(100, 100);
    finger.to(300, 100);
    finger.up();
    EXPECT_EQ(log.text, "a+ a! a+ a- ");
    finger.down(100, 100);
    finger.cancel();
    EXPECT_EQ(log.text, "a+ a! a+ a- a+ ax ");
}

// Three fingers hold three buttons. The release of "a" turns the later release of "b" into "b-",
// as if it had ended outside. "c" has category and mask bits of its own, so it is left alone and
// still ends with "c!".
TEST_F(Buttons, TheFirstReleaseTakesTheOthersPressAway) {
    newButton<Button>("a", 100);
    newButton<Button>("b", 300);
    newButton<Button>("c", 500, {.filter = {.groupIndex = -1, .categoryBits = 2, .maskBits = 2}});
    Finger third{3};
    finger.down(100, 100);
    second.down(300, 100);
    third.down(500, 100);
    finger.up();
    second.up();
    third.up();
    EXPECT_EQ(log.text, "a+ b+ c+ a! b- c! ");
}

// Here the loser is restored at the moment the other button is released, while its own finger is
// still down. Lifting that finger afterwards writes nothing.
TEST_F(Buttons, ARuvoButtonSpringsBackWhenAnotherIsReleased) {
    newButton<RuvoButton>("a", 100);
    auto b = newButton<RuvoButton>("b", 300);
    finger.down(100, 100);
    second.down(300, 100);
    EXPECT_DOUBLE_EQ(b->xScale(), 0.96);
    finger.up();
    EXPECT_DOUBLE_EQ(b->xScale(), 1);
    second.up();
    EXPECT_EQ(log.text, "a+ b+ a! ");
}

// The limit is 100 units from the centre along each axis, which is wider than the rectangle
// itself. The point 200, 190 is 100 and 90 away and still counts, although it lies about 134 away
// in a straight line; 201 is one unit too far. Coming back does not revive the press, so the
// release stays silent and a new press is needed.
TEST_F(Buttons, TapModeGivesThePressUpOutsideItsSquare) {
    auto a = newButton<RuvoButton>("a", 100, {.tap = true});
    finger.down(100, 100);
    finger.to(200, 190);
    EXPECT_DOUBLE_EQ(a->xScale(), 0.96);
    finger.to(201, 100);
    EXPECT_DOUBLE_EQ(a->xScale(), 1);
    finger.to(100, 100);
    finger.up();
    EXPECT_EQ(log.text, "a+ ");
    finger.down(100, 100);
    finger.up();
    EXPECT_EQ(log.text, "a+ a+ a! ");
}

// The handlers take away the very object whose touch is being handled, once through its parent
// group and once directly. The button's work after the callback has to cope with that.
TEST_F(Buttons, AHandlerMayRemoveItsButtonAndEverythingAround) {
    auto popup = show<platform::Group>();
    auto close = popup->add<Rect>(100, 100, 100, 100);
    Component::add<Button>(close.get(), {.onRelease = [&](TouchEvent&) { popup->removeSelf(); }});
    auto cell = show<Rect>(300, 100, 100, 100);
    Component::add<RuvoButton>(cell.get(), {.onRelease = [&](TouchEvent&) { cell->removeSelf(); }});
    // Compared with its earlier value and not with zero, so that errors reported before this point
    // do not count.
    int before = platform::reportedErrors();
    finger.down(100, 100);
    finger.up();
    finger.down(300, 100);
    finger.up();
    EXPECT_TRUE(popup->isRemoved() && cell->isRemoved());
    EXPECT_EQ(platform::reportedErrors(), before);
}

// Disabling in the middle of a press has to undo the shrinking without calling a handler, so the
// log stops at the two presses.
TEST_F(Buttons, DisablingAHeldButtonRestoresItQuietly) {
    auto a = newButton<Button>("a", 100);
    auto b = newButton<RuvoButton>("b", 300);
    finger.down(100, 100);
    second.down(300, 100);
    Component::disable<Button>(a.get());
    Component::disable<RuvoButton>(b.get());
    // One product checks both: if either button were still at 0.96, it would not be 1.
    EXPECT_DOUBLE_EQ(a->xScale() * b->xScale(), 1);
    finger.up();
    second.up();
    EXPECT_EQ(log.text, "a+ b+ ");
    // The press is not taken while the button is disabled. After enabling, the same press is taken
    // again.
    EXPECT_FALSE(finger.down(100, 100));
    finger.up();
    Component::enable<Button>(a.get());
    EXPECT_TRUE(finger.down(100, 100));
    finger.up();
}

// The blocker reaches from -500 to 1500 on both axes and so covers the finger, which is already
// down. The move by one unit brings the button an event by which the press can end; the later
// release then writes nothing.
TEST_F(Buttons, ABlockerLaidOverAHeldControlEndsItsPress) {
    auto a = newButton<RuvoButton>("a", 100);
    finger.down(100, 100);
    auto blocker = show<Rect>(500, 500, 2000, 2000);
    addTouchBlocker(blocker);
    finger.to(101, 100);
    EXPECT_DOUBLE_EQ(a->xScale(), 1);
    finger.up();
    EXPECT_EQ(log.text, "a+ ");
}

// Its last event was taken by something else: the next press must find a free button.
TEST_F(Buttons, AFingerThatVanishesLeavesNothingHeld) {
    auto a = newButton<RuvoButton>("a", 100);
    finger.down(100, 100);
    // The cover lies over the button and its listener returns true, so the release stops there.
    // The button has to be back at full size all the same, without an "a!". The cover must go
    // before the second press, or it would take that one too.
    auto cover = show<Rect>(500, 500, 2000, 2000);
    cover->listen<TouchEvent>(this, [](TouchEvent&) { return true; });
    finger.up();
    EXPECT_DOUBLE_EQ(a->xScale(), 1);
    cover->removeSelf();
    finger.down(100, 100);
    finger.up();
    EXPECT_EQ(log.text, "a+ a+ a! ");
}

// Moving the focus of the second finger to another object means that its release no longer goes to
// the button. The button still has to return to scale 1 and accept a press from the first finger,
// which accounts for the last "a+ a! " in the log.
TEST_F(Buttons, AFingerThatSomebodyElseTakesOverFreesTheButton) {
    auto a = newButton<RuvoButton>("a", 100);
    auto other = show<Rect>(500, 100, 50, 50);
    second.down(100, 100);
    touchManager().setFocus(other, second.id);
    second.up();
    EXPECT_DOUBLE_EQ(a->xScale(), 1);
    finger.down(100, 100);
    finger.up();
    EXPECT_EQ(log.text, "a+ a+ a! ");
}

// ---- The factory ----

class Factory : public OnStage {
protected:
    // Options for a face of 40 by 40. The number of the phase picks the sign, 0 for "+", 1 for "!"
    // and 2 for "-", so the string depends on the order of the enum's values. The handler holds
    // the fixture, where the signs are collected.
    ui::ButtonOptions small(double x) {
        return {.rect = ui::PlainFace{40, 40, {}}, .onEvent = [this](const ui::ButtonEvent& event) {
                    phases += "+!-"[static_cast<int>(event.phase)];
                }, .x = x, .y = 300};
    }
    std::string phases;
};

// The face reaches 20 units from its centre, yet a press 99 units away on both axes is taken. At
// 101 units it is refused.
TEST_F(Factory, ASmallIconReactsInALargeSquare) {
    ui::newButton(small(300), platform::stage());
    EXPECT_TRUE(finger.down(399, 399));
    finger.up();
    EXPECT_FALSE(finger.down(401, 300));
    finger.up();
    EXPECT_EQ(phases, "+!");
}

// Both buttons are pressed and released 600 units below. The first one writes just its "+", the
// second "+-", which together makes "++-".
TEST_F(Factory, TellsAReleaseOutsideOnlyWhenAsked) {
    ui::ButtonOptions options = small(300);
    ui::newButton(options, platform::stage());
    options.x = 700;
    options.ensureReleased = true;
    auto asked = ui::newButton(options, platform::stage());
    for (double x : {300, 700}) {
        finger.down(x, 300);
        finger.to(x, 900);
        finger.up();
    }
    EXPECT_EQ(phases, "++-");

    // With this flag set the button still shrinks under the finger, but neither the press nor the
    // release reaches the handler.
    asked->stopReceiveTouchEvent = true;
    finger.down(700, 300);
    EXPECT_DOUBLE_EQ(asked->xScale(), 0.96);
    finger.up();
    EXPECT_EQ(phases, "++-");
}

// The trail names a button by the path of its default image, which is why the options are given
// one here.
TEST_F(Factory, AReleaseGoesIntoTheActionTrail) {
    ui::ButtonOptions options = small(300);
    options.defaultImage = "assets/images/buttons/start.png";
    ui::newButton(options, platform::stage());
    finger.down(300, 300);
    finger.up();
    EXPECT_NE(actionQueueToString().find("bttn assets/images/buttons/start.png"), std::string::npos);
}

// Each release moves on by one button, 0 to 1 to 2, and stops at the last. Going back returns to
// the first button, not to the one before, and shows it in place of the third. The phases hold
// three presses and releases, so the tap on the last button is told as well.
TEST_F(Factory, ASwitchShowsTheNextButtonAfterARelease) {
    auto button = ui::newSwitchButton({small(300), small(300), small(300)}, {}, platform::stage());
    auto tap = [&] {
        finger.down(300, 300);
        finger.up();
        return button->curIdx();
    };
    EXPECT_EQ(tap(), 1);
    EXPECT_EQ(tap(), 2);
    EXPECT_EQ(tap(), 2);  // the last one stays
    button->switchBack();
    EXPECT_EQ(button->curIdx(), 0);
    EXPECT_TRUE(button->button(0)->isVisible());
    EXPECT_FALSE(button->button(2)->isVisible());
    EXPECT_EQ(phases, "+!+!+!");
}

// Each round presses the second button 10 ticks after the switch and lets go 5 ticks later. Were a
// scale from the middle of its growth taken as the size to return to, the button would end up too
// small or beside its place; ten rounds let small errors add up. Afterwards it must stand at scale
// 1 and at x 300.
TEST_F(Factory, ASwitchThatIsTappedWhileItsNextButtonGrowsKeepsItsSize) {
    auto button = ui::newSwitchButton({small(300), small(300)}, {.swicthMode = true}, platform::stage());
    for (int i = 0; i < 10; ++i) {
        button->switchToNext();
        ticks(10);
        finger.down(300, 300);
        ticks(5);
        finger.up();
        button->switchBack();
    }
    button->switchToNext();
    ticks(20);
    EXPECT_NEAR(button->button(1)->contentMatrix().a, 1, 1e-6);
    EXPECT_NEAR(button->button(1)->localToContent({}).x, 300, 1e-6);
}

// This button shows a press by swapping two pictures, child 0 for up and child 1 for down, and so
// its scale stays at 1. The loop ends one press by release and one by cancel, giving "+!" and
// "+x". The last press is released outside and adds "+-".
TEST_F(Factory, APushButtonShowsThatItIsHeld) {
    std::string told;
    auto add = [&](char word) { return [&told, word](TouchEvent&) { told += word; }; };
    auto button = ui::newPushButton("up", "down", {add('+'), add('!'), add('-'), add('x')}, platform::stage());
    button->setPosition(300, 300);
    auto isHeldShown = [&] { return button->child(1)->isVisible() && !button->child(0)->isVisible(); };
    for (auto end : {&Finger::up, &Finger::cancel}) {
        finger.down(300, 300);
        EXPECT_TRUE(isHeldShown());
        EXPECT_DOUBLE_EQ(button->xScale(), 1);
        (finger.*end)();
        EXPECT_FALSE(isHeldShown());
    }
    finger.down(300, 300);
    finger.to(900, 300);
    finger.up();
    EXPECT_EQ(told, "+!+x+-");
}

// The first tap brings up the question and the second one confirms. After 300 ticks without an
// answer the button is back at index 0, so the last tap merely asks again and the count stays at
// 1.
TEST_F(Factory, WhatNeedsAQuestionGoesBackWhenNobodyAnswers) {
    int confirmed = 0;
    TimerManager timers;
    auto button = widget::newNeedToConfirmButton(nullptr, timers, "ask", "yes", [&] { ++confirmed; });
    button->setPosition(300, 300);
    platform::stage()->insert(button);
    auto tap = [&] {
        finger.down(300, 300);
        finger.up();
        ticks(15);
    };
    tap();
    EXPECT_EQ(confirmed, 0);
    tap();
    EXPECT_EQ(confirmed, 1);
    ticks(300);
    EXPECT_EQ(button->curIdx(), 0);
    tap();
    ticks(300);
    tap();
    EXPECT_EQ(confirmed, 1);
}

// The middle entry starts as the chosen one. In each mode the finger's press on entry 2 and the
// first selectAgain both call its handler, while selectAgain after clearCurrent finds nothing to
// call. Two calls in each of two modes make "2222".
TEST_F(Factory, ABarHasOneChosenButton) {
    std::string pressed;
    std::vector<ui::ButtonBar::Entry> entries(3);
    for (int i = 0; i < 3; ++i) {
        entries[i].x = 300 * (i + 1);
        entries[i].y = 300;
        entries[i].selected = i == 1;
        entries[i].onPress = [&pressed, i](TouchEvent&) { pressed += std::to_string(i); };
    }
    for (auto mode : {ui::ButtonBar::Mode::buttons, ui::ButtonBar::Mode::tableView}) {
        auto bar = ui::newButtonBar(entries, mode, platform::stage());
        EXPECT_EQ(bar->current(), 1);
        // In tableView mode the press reports that it was not taken, and yet the entry becomes the
        // chosen one.
        EXPECT_EQ(finger.down(900, 300), mode == ui::ButtonBar::Mode::buttons);
        finger.up();
        EXPECT_EQ(bar->current(), 2);
        bar->selectAgain();
        bar->clearCurrent();
        bar->selectAgain();
        EXPECT_EQ(bar->current(), -1);
        // The reset returns to the entry that was selected at the start, without calling its
        // handler.
        bar->resetTableView();
        EXPECT_EQ(bar->current(), 1);
        bar->removeSelf();
    }
    EXPECT_EQ(pressed, "2222");
}

// The box is 400 wide about x 500, so its right edge lies at 500 + 200 = 700. The text has to end
// there whether it grows or shrinks.
TEST_F(Factory, ALabelKeepsToItsSide) {
    auto label = ui::newLabel({.text = "1", .x = 500, .y = 300, .width = 400, .height = 60, .align = platform::Align::right},
                              platform::stage());
    for (const char* text : {"1", "1000", "10"}) {
        label->setText(text);
        EXPECT_NEAR(label->contentBounds().xMax, 700, 1) << text;
    }
}

}  // namespace
