/*
 * Turns a decoded layout into a tree of display objects. Creating, cloning, loading ahead and
 * asking for a file go through a short-lived Builder, which holds the layout's path, its image
 * folder and a share in the layout. Its build() first lists the pictures that will be needed, then
 * node() and build(layer) call each other down through the groups. A finished node keeps its path
 * and layers, from which clone and getFilePath make a new Builder without decoding the JSON again.
 */
#include "app/model/loader/psd_loader/loader.h"

#include <stdexcept>

#include "app/lib/image.h"
#include "app/model/loader/psd_loader/layout_decode.h"
#include "lib/graphics/display_ext.h"
#include "lib/graphics/mod_color.h"
#include "lib/graphics/paint.h"
#include "lib/screen.h"
#include "lib/text/string_ext.h"
#include "lib/ui/component/button.h"
#include "platform/drawing/load_ahead.h"

namespace app::layout_loader {
namespace screen = lib::screen;
using platform::DisplayObject;
using platform::Group;
using platform::Ref;

namespace {

std::string jsonPath(const std::string& name) {
    return name.ends_with(".json") ? name : "assets/psd/" + name + "/layout.json";
}

// Gives 0 when the setting's text doesn't begin with a number, so an empty offset moves nothing.
double number(const Layer& layer, const char* setting) { return std::strtod(layer.get(setting).c_str(), nullptr); }

class Builder {
public:
    Builder(const std::string& name, std::shared_ptr<const Layout> layout)
        : loadPath(name), imagePath(getImagePath(name)), layout(std::move(layout)) {}

    void loadAhead() const {
        std::vector<std::string> pictures;
        addPictures(*layout, pictures);
        platform::loadAhead(pictures);
    }

    Ref<LayoutNode> build() const {
        loadAhead();
        return node(*layout);
    }

    // The kinds are tried in this order: a group stays a group whatever its settings say, and
    // `rect` wins over `placeholder`. What is left is an image. addPictures makes the same choice
    // and must change along with this one, or the wrong files are loaded ahead.
    Ref<DisplayObject> build(const Layer& layer) const {
        Ref<DisplayObject> object = layer.isGroup             ? node(layer.children)
                                    : layer.has("rect")       ? rectangle(layer)
                                    : layer.is("placeholder") ? placeholder(layer)
                                                              : image(layer);
        object->name = layer.key;
        if (layer.has("button")) {
            // A pressed group shrinks about its middle.
            if (auto* group = dynamic_cast<LayoutNode*>(object.get())) group->centering();
            lib::Component::add<lib::Button>(object);
        }
        object->setVisible(!layer.is("hide"));
        return object;
    }

    // A `ref` of "menu.psd,star" without `ext` gives "assets/psd/menu/images/star.png". With fewer
    // than two parts, the name comes from the layer's type and the folder from this layout. The
    // extension is this layer's own in both cases.
    std::string imageFile(const Layer& layer) const {
        std::string extension = "." + (layer.has("ext") ? layer.get("ext") : "png");
        std::vector<std::string> other = lib::fastSplit(layer.get("ref"), ',');
        if (other.size() < 2) return imagePath + layer.type + extension;
        if (other[0].ends_with(".psd")) other[0].resize(other[0].size() - 4);
        return getImagePath(other[0]) + other[1] + extension;
    }

private:
    // Every node keeps the whole layout alive.
    Ref<LayoutNode> node(const Layout& layers) const {
        // This pointer aims at the given list, perhaps that of a nested group, but shares
        // ownership of `layout`. A nested list is part of its parent and must not be owned, or
        // deleted, by itself.
        auto made = platform::make<LayoutNode>(loadPath, std::shared_ptr<const Layout>(layout, &layers));
        for (const Layer& layer : layers)
            if (layer.get("load") != "0") made->addChild(layer.key, build(layer));
        return made;
    }

    void addPictures(const Layout& layers, std::vector<std::string>& files) const {
        for (const Layer& layer : layers) {
            // A group with load=0 takes its children with it, just as in node().
            if (layer.get("load") == "0") continue;
            if (layer.isGroup) addPictures(layer.children, files);
            else if (!layer.has("rect") && !layer.is("placeholder")) files.push_back(imageFile(layer));
        }
    }

    Ref<DisplayObject> rectangle(const Layer& layer) const {
        auto rect = platform::make<platform::Rect>(layer.x, layer.y, layer.width, layer.height);
        if (layer.is("bkg")) {
            rect->setSize(screen::AW, screen::AH);
            rect->setPosition(screen::CX, screen::CY);
        }
        rect->setFillColor(lib::HC(layer.get("rect")));
        rect->setHitTestable(layer.is("hit"));
        return rect;
    }

    Ref<DisplayObject> placeholder(const Layer& layer) const {
        auto empty = platform::make<Group>();
        empty->setPosition(layer.x, layer.y);
        return empty;
    }

    Ref<DisplayObject> image(const Layer& layer) const {
        platform::Point size{layer.width, layer.height};
        std::string file = imageFile(layer);
        // With a `ref`, the size comes from the file that is shown; the layer's own width and
        // height serve only when that yields none.
        if (layer.has("ref")) size = image::getImageInfo(file).value_or(size);
        auto picture = lib::newPicture(file, size.x, size.y);
        picture->setPosition(layer.x, layer.y);
        // A zero in either direction leaves both scales as they are.
        if (layer.xScale != 0 && layer.yScale != 0) picture->setScale(layer.xScale, layer.yScale);
        if (layer.is("bkg")) {
            lib::zoomObject(picture, screen::AW, screen::AH, lib::Zoom::zoomEven);
            picture->setPosition(screen::CX, screen::CY);
        }
        // This negates the scale reached so far, 0.5 to -0.5, so it has to follow setScale, which
        // would overwrite the sign.
        if (layer.is("flipX")) picture->setXScale(-picture->xScale());
        // Offsets come last because `bkg` sets the position anew: with offsetX=20 such a picture
        // ends at CX + 20.
        picture->setPosition(picture->x() + number(layer, "offsetX"), picture->y() + number(layer, "offsetY"));
        return picture;
    }

    std::string loadPath, imagePath;
    std::shared_ptr<const Layout> layout;
};

const Layer& layerOf(const LayoutNode& node, const std::string& name) {
    if (const Layer* layer = node.getLayer(name)) return *layer;
    throw std::runtime_error(node.loadPath + ": " + name + " not found!!!");
}

}  // namespace

// "home" gives "assets/psd/home/images/", and "a/b.json" gives "a/images/".
std::string getImagePath(const std::string& name) {
    std::string path = jsonPath(name);
    return path.substr(0, path.rfind('/') + 1) + "images/";
}

void loadAhead(const std::string& name) { Builder(name, decodeLayout(jsonPath(name))).loadAhead(); }

// The name matters even when `data` is given: it still decides the image folder and becomes the
// root's name. Only the decoding is left out.
Ref<LayoutNode> createLayoutNode(const std::string& name, std::shared_ptr<const Layout> data) {
    Ref<LayoutNode> root = Builder(name, data ? std::move(data) : decodeLayout(jsonPath(name))).build();
    root->name = name;
    return root;
}

Ref<DisplayObject> clone(const LayoutNode& node, const std::string& name) {
    return Builder(node.loadPath, node.layers).build(layerOf(node, name));
}

std::string getFilePath(const LayoutNode& node, const std::string& name) {
    return Builder(node.loadPath, node.layers).imageFile(layerOf(node, name));
}

}  // namespace app::layout_loader
