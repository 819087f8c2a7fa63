#pragma once

#include <string>
#include <vector>

#include "platform/display/display.h"
#include "platform/files/folder.h"

namespace lib {

struct Cell {
    double width = 0, height = 0;
    double x = 0, y = 0;  // of its upper left corner
};
// Lays the cells into a sheet that is as small as can be had by taking the largest first. Answers the sheet's size.
platform::Point packCells(std::vector<Cell>& cells);

// Draws many display objects into one picture, and writes beside it where each of them lies: a sheet.
class SpriteSheetPacker {
public:
    SpriteSheetPacker(std::string filename, platform::Folder folder, double padding = 8);

    // The object moves here, upright and in its own size. Its frame has its name, or a made-up one.
    void addImage(platform::DisplayObject* object);
    void addImages(const std::vector<platform::Ref<platform::DisplayObject>>& objects);
    void pack();
    bool writeSpriteFile();  // FILENAME.png and FILENAME.json; false when there is nothing packed

    double width = 0, height = 0;  // of what was packed, without the padding at its edges
    const platform::Ref<platform::Group> group;

private:
    const std::string filename;
    const platform::Folder folder;
    const double padding;
    std::vector<Cell> cells;  // one for each child of the group
};

}  // namespace lib
