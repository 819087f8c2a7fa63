#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "app/model/loader/psd_loader/layout_node.h"
#include "lib/ui/component/button.h"

namespace app {

// How a screen reaches the parts of its layout and its buttons.
class PsdUiManager {
public:
    using Handler = std::function<void(platform::TouchEvent&)>;
    using Path = std::vector<std::string>;  // names, one a level

    // Builds the layout and puts it on top of the parent. Its uppermost buttons play the tap sound, if one is given.
    PsdUiManager(platform::Group* parent, const std::string& layoutName, std::function<void()> tapSound = {});

    // Answers the object at the path, with these handlers on its button. Throws when there is none.
    platform::DisplayObject* registerButton(const Path& path, Handler onPress, Handler onRelease,
                                            std::optional<double> overScale = {});
    platform::DisplayObject* getChild(const Path& path) const;
    platform::Ref<platform::DisplayObject> clone(const Path& path) const;  // the same once more, inserted nowhere

    // For an object that is at hand already. Throws when its layer has no "button" setting.
    static void addButtonEventListeners(platform::DisplayObject* object, Handler onPress, Handler onRelease);

    platform::Ref<LayoutNode> layout;

private:
    LayoutNode* nodeAbove(const Path& path) const;
};

}  // namespace app
