#pragma once

#include <optional>
#include <string>
#include <vector>

#include "app/model/loader/godot/godot_sprite.h"
#include "app/ui/scene_build/records/part_params.h"
#include "app/ui/scene_build/scripts/links/link.h"
#include "platform/display/shapes.h"

namespace app::parts {

// What a link is a copy of, how it looks, and what it is as a body.
struct LinkTexture {
    explicit LinkTexture(const GodotSprite& sprite);   // of the part's level file, which must outlive the links
    explicit LinkTexture(const std::string& picture);  // of the size table
    // A disc of the same material, for belts that roll on discs.
    static LinkTexture disc(const LinkTexture& link, double diameter);

    platform::Point wh;  // of one link

    // The material fills this shape; none: the picture is shown as it is.
    std::string shaderName;
    double outline = 3;  // its width
    std::string texture, ownTexture;  // the second shows wherever a material brings none
    platform::Color color;
    std::optional<platform::Color> outlineColor;
    bool keepsColor = false;  // whatever material it gets

    platform::Ref<platform::Shape> create() const;
    void prepareFracturedEffect() const;

    // Without a description (of a picture) the body is the whole picture, made of `options`.
    std::optional<PhysicProperties> body;
    struct Options {
        double density = 5, bounce = 0, friction = 0.2;
        platform::CollisionFilter filter{1, 0xFFFF, -10};
    } options;
    // A description's shapes are stretched to the link's size.
    void makeBody(platform::Shape& piece, const Link& link) const;

private:
    LinkTexture() = default;
    const platform::Json* godotData = nullptr;
    double xScale = 1, yScale = 1;
    std::string picture;
};

// Draws links of one kind, in their order. Its pieces stay from one layout to the next.
class LinkRow {
public:
    LinkRow(platform::Group* group, LinkTexture texture) : look(std::move(texture)), group(group) {}

    void lay(const Links& links);     // makes the pieces that are missing and removes those too many
    void follow(const Links& links);  // only moves and stretches the pieces that are there
    // Paints all pieces anew. Colours that the material lacks are white.
    void updateMaterialInfo(const PartParams& material, const std::optional<platform::Color>& tint = {});

    LinkTexture look;
    std::vector<platform::Ref<platform::Shape>> pieces;

private:
    void place(platform::Shape& piece, const Link& link) const;
    void fill(platform::Shape& piece) const;

    platform::Group* group;
};

}  // namespace app::parts
