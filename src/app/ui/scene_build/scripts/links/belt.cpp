#include "app/ui/scene_build/scripts/links/belt.h"

#include "app/ui/scene_build/scripts/base.h"

namespace app::parts {

using platform::Point;
using More = BeltKind::More;

namespace {

constexpr int lowest = 0;  // a belt lies beneath all else of its part
constexpr const char* defaultTexture = "assets/levels/ground/snow/snowland-ground2.png";
constexpr platform::Color greyLink{0.4f, 0.4f, 0.4f, 0.5f}, noOutline{0.4f, 0.4f, 0.4f, 0};

// The links themselves, and what rides on them.
struct Layout {
    Links links, riders;
};

Layout layOut(const lib::Capsule& capsule, Point link, const BeltKind& kind) {
    const double spacing = link.x * kind.spacingRatio;
    const std::vector<Point> outline = kind.isLevel ? lib::genLevelOutline(capsule, spacing)
                                                    : lib::genOutline(capsule, spacing, std::max(kind.interval, 1));
    Layout layout{beltLinks(outline, link.y, kind), {}};
    if (kind.more == More::rollers) layout.riders = beltRollers(outline);
    if (kind.more == More::cleats) layout.riders = beltCleats(layout.links, kind);
    return layout;
}

// Between rollers one sees only a shadow of the links.
LinkTexture linkOf(const BeltTextures& textures, const BeltKind& kind) {
    LinkTexture link = textures.link;
    if (kind.more == More::rollers) {
        link.color = greyLink;
        link.outlineColor = noOutline;
        link.keepsColor = true;
    }
    return link;
}

const LinkTexture& riderOf(const BeltTextures& textures, const BeltKind& kind) {
    return kind.more == More::rollers ? textures.roller : textures.link;
}

}  // namespace

BeltTextures::BeltTextures(const GodotSprite& texture, const PartParams& material) : link(texture), roller(link) {
    link.shaderName = "rectangle";
    link.ownTexture = defaultTexture;
    link.texture = material.textureOrDefault(link.ownTexture);
    link.color = material.color().value_or(platform::Color());
    link.outlineColor = material.outlineColor();
    roller = LinkTexture::disc(link, 50);
}

// ---- On the bench ----

FakeBelt::FakeBelt(platform::Group* parent, const BeltTextures& textures, const BeltKind& kind)
    : BaseFakeBelt(parent, lowest) {
    auto riders = view->add<platform::Group>(), links = view->add<platform::Group>();
    if (kind.more == More::rollers) riders->toFront();
    rows.emplace_back(links.get(), linkOf(textures, kind));
    rows.emplace_back(riders.get(), riderOf(textures, kind));
}

void FakeBelt::update(const lib::Capsule& capsule, const BeltKind& kind) {
    const Layout layout = layOut(capsule, rows[0].look.wh, kind);
    rows[0].lay(layout.links);
    rows[1].lay(layout.riders);
}

// ---- In a run ----

PhysicBelt::PhysicBelt(Base& part, const lib::Capsule& capsule, const BeltTextures& textures, const BeltKind& kind)
    : BasePhysicBelt(&part, &part, lowest) {
    const Layout layout = layOut(capsule, textures.link.wh, kind);
    LinkTexture link = linkOf(textures, kind);
    if (kind.more == More::rollers && link.body)  // only the rollers touch anything
        for (auto& [fixture, triangles, polygons, offset, inset] : link.body->fixtures) {
            fixture.density = 10;
            fixture.filter = {15, 512, 0};
        }
    addRow(link, layout.links);
    addRow(riderOf(textures, kind), layout.riders);
    if (kind.more == More::cleats) view->child(1)->toBack();
    for (const LinkRow& row : rows)
        for (const auto& piece : row.pieces)
            if (piece->body()) piece->body()->setSensor(false);

    createBridgeJoints(layout.links);
    for (std::size_t i = 0; i < layout.riders.size(); ++i) {
        const Link& rider = layout.riders[i];
        const Point at = rider.far();
        weldJoints.push_back(platform::physics().weld(segments()[rider.carrier], rows[1].pieces[i], at.x, at.y));
    }
}

}  // namespace app::parts
