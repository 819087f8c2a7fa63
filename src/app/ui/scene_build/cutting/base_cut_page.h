#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>

#include "app/ui/scene_build/cutting/free_cut.h"
#include "app/ui/scene_build/cutting/material_picker.h"
#include "app/ui/scene_build/scripts/pictures/custom_group.h"
#include "lib/game/statemachine/base_statemachine.h"
#include "lib/ui/ui.h"
#include "platform/program/timer.h"

namespace lib {
class ScreenCover;
}

namespace app {

class BuildSoundManager;
class MyScene;

// What every page for cutting has: a backdrop, the column of sheets, the sheet that is being cut, pieces that were cut,
// and controls that slide in and out around them. A page says which event leads where and what comes into view then.
class BaseCutPage : public platform::Group {
public:
    // "Daemon" (nothing of it is seen), "Ready", "CutMode", "AddCutMode" (one more piece), "Complete", "ColorMode".
    const std::string& state() const { return fsm->getState(); }
    void doEvent(const std::string& name) { fsm->doEvent(name); }  // ignored when the state does not know it

    // ---- What it tells ----
    struct Close {};
    struct Complete {
        platform::DisplayObject* target;  // a part, or the group of pieces
        bool isClone = false;
    };

    FreeCut* currentFreeCut() const { return freeCut.get(); }
    CustomGroup* targetGroup() const { return pieces.get(); }
    platform::DisplayObject* currentCutoffObject() const { return currentPiece.get(); }

    // A piece can be moved, turned, scaled, put beneath the others or on top of them, and thrown away.
    void addPinchAndZoomComponent(CutoffObject* piece);
    bool checkCutoffs();  // whether any piece is left
    void checkCovered();  // shows the outlines of pieces that others hide

protected:
    BaseCutPage(MyScene& scene, platform::Ref<MaterialPicker> picker);  // which is new
    ~BaseCutPage() override;
    void onRemove() override;

    // Something that has a place in view and one out of it.
    struct Control {
        platform::Ref<platform::DisplayObject> object;
        platform::Point initPos, hidePos;
    };
    using Callback = std::function<void()>;

    // An event, the states that know it, and what it brings about once the state has changed. That may fire others.
    struct Way {
        std::string event;
        std::vector<std::string> from;
        std::string to;
        Callback action;
    };
    void createStates(std::vector<Way> ways);  // beside those that all pages have

    // The callback comes when it has arrived. False, and no callback, when it went there already.
    bool showTarget(const Control& control, double time = 300, Callback onDone = {});
    bool hideTarget(const Control& control, double time = 300, Callback onDone = {});
    // The same while nobody can touch anything.
    void slideBlocked(const Control& control, bool isIn, Callback onDone = {});
    void blockTouch(bool value);

    void show();
    virtual void hide(Callback onHidden = {});
    virtual void startCut();  // a sheet slides in, the controls make room
    void changeCurrentPaper(const CutMaterial& material);
    void removeFreeCut();
    void clearTargetGroup();
    void forgetPieces();  // their gestures, outlines and shadows: the page goes
    void raisePieces(bool isAboveAll);  // above the sheet, with their outlines; else beneath the controls
    std::vector<CutoffObject*> cutoffs() const;

    virtual platform::Ref<FreeCut> onCreateFreeCut(const CutMaterial& material) = 0;
    virtual void onCutComplete(platform::DisplayObject* piece);
    virtual void onClose() = 0;  // the buttons of these names
    virtual void onConfirm() = 0;
    virtual void onCancel() = 0;

    BuildSoundManager* sounds() const;

    MyScene& ctx;
    platform::Ref<lib::StateMachine> fsm;
    platform::Ref<MaterialPicker> materialPicker;
    Control bkg, pickerGroup, closeButton, helpButton, completeButton, addButton, resetButton, cancelButton,
        deleteButton, paper;
    platform::Ref<platform::Group> outlinesGroup;
    platform::Ref<CustomGroup> pieces;
    platform::Ref<FreeCut> freeCut;
    platform::Weak<platform::DisplayObject> currentPiece;

private:
    Control createButton(const char* name, const char* picture, double size, Callback onRelease);
    void createControls();
    void createCutPaper(const CutMaterial& material);
    void onAdd();
    void stopTimer(CutoffObject* piece);
    void releasePieces();
    void dropPiece(CutoffObject* piece);
    void bounce(CutoffObject* piece);
    bool isOverDeleteZone(const CutoffObject* piece) const;

    struct Held {
        platform::Weak<CutoffObject> piece;
        double restScale = 1;  // it pulses around this
        platform::Point start;
        platform::TimerRef longPress;
        bool isPicked = false;
    };
    std::map<const CutoffObject*, Held> held;
    std::unique_ptr<lib::ScreenCover> blocker;
};

}  // namespace app
