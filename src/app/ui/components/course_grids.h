#pragma once

#include <map>
#include <string>
#include <vector>

#include "app/ui/components/tab_panel.h"
#include "app/ui/helper/gallery.h"

namespace app {

class MyScene;

// The lists of a screen as cards that can be turned like pages: a grid for each, of which one is seen, and the tabs
// between them when there are several. It remembers the pages until the program ends.
class CourseGrids : public platform::Group {
public:
    struct Grid {
        int tabId = 1;
        int numItems = 0;
        int row = 2, column = 2, wideColumn = 3;  // more on wide screens
        platform::Point cellScale{1, 1};          // of the card's picture
    };
    struct Options {
        std::vector<Grid> grids;
        std::string pageVariable;
        // Draws onto an empty card. Those that fill up the last page have no record.
        std::function<void(int tabId, Gallery::CellButton* card)> onCellRender;
        std::function<void(int tabId, Gallery::CellButton* card)> onSelect;
        std::function<void(int tabId)> onShow = {};
    };
    CourseGrids(MyScene& scene, Options options);

    Gallery& grid(int tabId) const { return *selectContainers.at(tabId); }
    int current() const { return selectPanel->current(); }
    void setPageNoInfo() const;  // keeps the pages for the next visit
    void getPageNoInfo();        // goes to what was kept

    static platform::Point cardSize();

protected:
    ~CourseGrids() override;

private:
    void createSelectContainer(const Grid& grid);
    void show(int tabId, bool drops);

    MyScene& scene;
    const Options options;
    std::map<int, platform::Ref<Gallery>> selectContainers;
    platform::Ref<TabPanel> selectPanel;
};

}  // namespace app
