#pragma once

#include <string>
#include <vector>

#include "app/ui/scene_build/records/elements_list.h"
#include "platform/display/shapes.h"

namespace app {

// The column of materials at the edge of the bench. A tick marks the chosen one.
class ColorPanel : public platform::Group {
public:
    struct Pictures {
        std::string baseFile = "assets/images/scene/work_bench/color_pannel/color-di.png";
        std::string cellFile = "assets/images/scene/work_bench/color_pannel/color-white.png";
        std::string selectedWhiteFile = "assets/images/scene/work_bench/color_pannel/icon-gou2-1.png";
        std::string selectedBlackFile = "assets/images/scene/work_bench/color_pannel/icon-gou2-2.png";
    };
    explicit ColorPanel(const std::vector<Catalogue::ColorCard>& cardRecords) : ColorPanel(cardRecords, Pictures()) {}
    ColorPanel(const std::vector<Catalogue::ColorCard>& cardRecords, const Pictures& pictures);

    // Sent when the player chooses, not for setCurrent.
    struct Selected {
        const MaterialPreset* colorInfo = nullptr;
    };
    // A material that the panel does not have changes nothing, unless none was chosen yet: then it is the first.
    void setCurrent(const MaterialPreset& colorInfo);
    const MaterialPreset* getCurrent() const;  // nullptr before the first choice
    void tintPaper(platform::Color color) { paper->setFillColor(color); }

private:
    struct Card {
        platform::Ref<platform::Rect> image;
        const MaterialPreset* colorInfo;
    };
    void addBase(const std::string& file, double height);
    void addCard(const Catalogue::ColorCard& record, const std::string& file, platform::Point at);
    void choose(std::size_t card);

    std::vector<Card> cards;
    std::size_t current;  // cards.size() = none
    platform::Ref<platform::Rect> paper, mark1, mark2;  // the white tick and the black one
};

}  // namespace app
