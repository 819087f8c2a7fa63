/*
 * Builds the table of picture parts, where a row ties a class to two names and, if needed, to
 * traits. Two rows may share a class: "eye" and "sticker" are both Eye, "skin" and "sticker_skin"
 * both Skin. A change to such a class therefore reaches both.
 */
#include "app/ui/scene_build/scripts/pictures/deco.h"
#include "app/ui/scene_build/scripts/pictures/eye.h"
#include "app/ui/scene_build/scripts/pictures/img_beam.h"
#include "app/ui/scene_build/scripts/pictures/object.h"
#include "app/ui/scene_build/scripts/pictures/poly_skin.h"
#include "app/ui/scene_build/scripts/pictures/polygon.h"
#include "app/ui/scene_build/scripts/pictures/skin.h"

namespace app::parts {

PartTable pictureParts() {
    // Used by both Skin rows; PolySkin and SkinPin state their own traits.
    constexpr PartTraits skin{.hasOutline = true, .isSkin = true, .keepsItsLook = true};
    return {
        part<Object>("object", "Object").with({.hasOutline = true, .isObject = true}),
        part<Polygon>("polygon", "Polygon"),
        part<ImgBeam>("img_beam", "ImgBeam"),
        part<Deco>("deco", "Deco").with({.hasOutline = true, .isDeco = true, .keepsItsLook = true}),
        part<Eye>("eye", "Eye").with({.hasOutline = true}),
        part<Eye>("sticker", "Sticker").with({.hasOutline = true}),
        part<Skin>("skin", "Skin").with(skin),
        part<Skin>("sticker_skin", "StickerSkin", true).with(skin),
        part<SkinPin>("skin_pin", "SkinPin").with({.tool = ToolKind::pin, .hasOutline = true, .isSkinPin = true}),
        part<PolySkin>("poly_skin", "PolySkin").with({.isSkin = true}),
    };
}

}  // namespace app::parts
