#pragma once

#include <string>
#include <vector>

#include "app/ui/scene_build/elements_list.h"
#include "platform/shapes.h"

namespace app {

// The column of materials at the edge of the bench. The chosen card carries a tick.
class ColorPanel : public platform::Group {
public:
    struct Options {
        std::string baseFile, cellFile, selectedWhiteFile, selectedBlackFile;  // "" = the bench's own pictures
    };
    explicit ColorPanel(const std::vector<Catalogue::ColorCard>& cardRecords, Options options = {});

    // Sent when the player chooses, never for setCurrent.
    struct Selected {
        const MaterialPreset* colorInfo = nullptr;
    };
    void setCurrent(const MaterialPreset& colorInfo);  // a material that is not on the panel leaves the choice as it was
    const MaterialPreset* getCurrent() const;

private:
    struct Card {
        platform::Ref<platform::Rect> image;
        const MaterialPreset* colorInfo;
    };
    void choose(const Card& card);

    std::vector<Card> cards;
    const Card* current = nullptr;
    platform::Ref<platform::Rect> whiteTick, blackTick;
};

}  // namespace app
