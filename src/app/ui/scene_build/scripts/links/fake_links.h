#pragma once

#include <vector>

#include "app/ui/scene_build/scripts/links/link_row.h"

namespace app::parts {

// Links that are only seen: what a rope, chain, belt or spring is while its machine is edited. They lie in a group of
// their own, the view, which goes with them.
class BaseFakeBelt {
public:
    BaseFakeBelt(const BaseFakeBelt&) = delete;
    BaseFakeBelt& operator=(const BaseFakeBelt&) = delete;
    virtual ~BaseFakeBelt() { view->removeSelf(); }

    platform::Group* getView() const { return view; }
    void hide() { view->setVisible(false); }
    void show() { view->setVisible(true); }
    void updateMaterialInfo(const PartParams& material, const std::optional<platform::Color>& tint = {});

    // Between the two, enterFrame() is called in every frame.
    void startUpdate();
    void stopUpdate();

protected:
    BaseFakeBelt(platform::Group* parent, int index) { parent->insert(index, view); }
    virtual void enterFrame() {}

    platform::Ref<platform::Group> view = platform::make<platform::Group>();
    std::vector<LinkRow> rows;
};

// Runs from an object through one or more others, in straight legs. It lies just below the first of them.
class FakeRope : public BaseFakeBelt {
public:
    using Objects = std::vector<platform::DisplayObject*>;
    FakeRope(const Objects& objects, const LinkTexture& texture, double deltaWidth = 8);

    virtual void update();  // after an object has moved

protected:
    // Links of natural size that follow the objects, as long as one of them is on the screen.
    void enterFrame() override;
    bool checkEnteredScreen() const;

    // The way from the object before it to this one. A leg without a length stays as it was.
    template <class Lay>
    void forEachLeg(Lay lay);

    const Objects objects;
    const double deltaWidth;
};

// The coil of a spring. While it follows its ends it has as many turns as when it began.
class FakeSpring : public FakeRope {
public:
    FakeSpring(const Objects& objects, const LinkTexture& texture) : FakeRope(objects, texture, 0) {}
    void update() override;

protected:
    void enterFrame() override;

private:
    Links turns(platform::Point from, platform::Point to, std::size_t number) const;
};

}  // namespace app::parts
