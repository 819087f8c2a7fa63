"""Cutting shapes out of paper: the page's controls, the papers of picture skins, and the stamps of brushes."""
import random
from math import cos, pi, sin

from kit import drawing, repeated

BENCH = "assets/images/scene/work_bench"
BRUSHES = "assets/images/brushes"
SEA, CORAL, GREEN, GRAPE = "#1c7bf0", "#ff5f55", "#2fbf62", "#9467f7"
STAR = "M0-11 3.2-3.6 11-3.4 4.9 1.8 6.9 9.2 0 5 -6.9 9.2 -4.9 1.8 -11-3.4 -3.2-3.6Z"
LEAF = "M0-13Q12-3 0 13Q-12-3 0-13Z"


def button(colour, sign):
    return drawing(f'<use href="#disc" color="{colour}"/><use href="#s-{sign}" y="-2" color="{colour}"/>', 152)


def page(maker):
    maker.picture(f"{BENCH}/tip.png", drawing('<use href="#cut-tip"/>', 210))
    maker.picture(f"{BENCH}/cut.png", drawing('<use href="#cut-cell"/>', 152))
    folder = f"{BENCH}/cut_page"
    maker.picture(f"{folder}/thumbnail_bg.png", drawing('<use href="#cut-card"/>', 184))
    maker.picture(f"{folder}/selected.png", drawing('<use href="#cut-selected"/>', 120, 96))
    for name, colour, sign in (("cut_free_close", CORAL, "close"), ("reset_cut", SEA, "again"),
                               ("help", GREEN, "help"), ("confirm0", GREEN, "tick"),
                               ("add_cut_paper", GREEN, "sheet-add")):
        maker.picture(f"{folder}/{name}.png", button(colour, sign))
    maker.picture(f"{folder}/delete.png", drawing('<use href="#cut-bin"/>', 416, 216))

    # Tabs of the editor of picture skins: they hang from the upper edge.
    for name, colour in (("tab", "#fffaf0"), ("tab_default", "#efcb98")):
        shape = f'<path d="M-92-90H92V46Q92 78 60 78H-60Q-92 78-92 46Z" fill="{colour}" filter="url(#board)"/>'
        maker.picture(f"{folder}/{name}.png", drawing(shape, 200, 184))
    maker.picture(f"{folder}/material.png", drawing('<use href="#cut-tip" transform="scale(.62)"/>', 144))
    maker.picture(f"{folder}/draw.png", drawing('<circle r="38" fill="#ffbe1f"/><use href="#s-edit"/>', 144))


def papers(maker):
    """27 papers, and what they look like in the column: nine colours, each with three figures."""
    colours = (("#fff3d6", "#f6dca6"), ("#ffd25e", "#ffbe1f"), ("#ffa968", "#ff8a1f"), ("#ff8b83", "#ff5f55"),
               ("#f7a8d0", "#ec7cb4"), ("#b596ff", "#9467f7"), ("#7cc4ff", "#3e9dff"), ("#6fe0d5", "#28c9ba"),
               ("#7be092", "#2fbf62"))
    dot = '<circle r="7" fill="{}"/>'
    star = f'<path d="{STAR}" fill="{{0}}" stroke="{{0}}" stroke-width="3" stroke-linejoin="round"/>'
    leaf = f'<path d="{LEAF}" fill="{{}}"/>'
    places = ((12, 12, 0), (60, 24, 40), (36, 54, -20), (84, 66, 15), (18, 84, 60), (64, 90, -35))
    for number in range(27):
        ground, colour = colours[number % 9]
        figure = (dot, star, leaf)[number // 9].format(colour)
        figures = "".join(f'<g transform="translate({x} {y}) rotate({turn})">{figure}</g>' for x, y, turn in places)
        tile = f'<rect width="96" height="96" fill="{ground}"/>' + repeated(figures, 96, 96)
        paper = drawing(tile, 96, view=(0, 0, 96, 96), scale=2)
        maker.picture(f"assets/images/textures/large/{number + 1}.jpg", paper)
        if number == 0:
            maker.picture("assets/images/textures/1.jpg", paper)  # where nothing else was chosen
        shown = f'<pattern id="paper" width="96" height="96" patternUnits="userSpaceOnUse">{tile}</pattern>' \
                '<rect width="144" height="144" fill="url(#paper)"/>'
        maker.picture(f"assets/images/textures/thumbnail/{number + 1}.jpg", drawing(shown, 144, view=(0, 0, 144, 144)))


def crumbs(seed, count, reach=44, size=5):
    """Grains within a disc: what crayon and chalk leave on rough paper."""
    dice = random.Random(seed)
    grains = []
    for _ in range(count):
        turn, far = dice.uniform(0, 2 * pi), reach * dice.random() ** .6
        grains.append(f'<circle cx="{far * cos(turn):.1f}" cy="{far * sin(turn):.1f}" r="{dice.uniform(.5, 1) * size:.1f}" '
                      f'fill-opacity="{dice.uniform(.35, 1):.2f}"/>')
    return "".join(grains)


def stars(seed, count, figure=None):
    figure = figure or f'<path d="{STAR}"/>'
    dice = random.Random(seed)
    return "".join(f'<g transform="translate({dice.uniform(-32, 32):.1f} {dice.uniform(-32, 32):.1f}) '
                   f'rotate({dice.uniform(0, 72):.0f}) scale({dice.uniform(.5, 1.2):.2f})">{figure}</g>' for _ in range(count))


def brushes(maker):
    """White stamps: the brush gives the colour. They are 96 wide, whatever the size of a brush."""
    heart = '<path d="M0 12C-22-4-10-18 0-8 10-18 22-4 0 12Z"/>'
    ring = '<circle r="9" fill="none" stroke="#fff" stroke-width="4"/>'
    arrow = '<path d="M-40-10H8V-30L42 0 8 30V10H-40Z"/>'
    disc = '<circle r="{}"/>'
    stamps = {
        "brushEraser": disc.format(47), "brush_crayon": crumbs(1, 160), "brush03": crumbs(2, 90, size=8),
        "brush04": crumbs(3, 60, size=11), "brush05": crumbs(4, 260, size=3), "brush07": arrow, "brushArrow": arrow,
        "brush08": "".join(f'<circle cy="{y}" r="9"/>' for y in (-36, -12, 12, 36)),
        "brush09": "".join(f'<path d="M{x} 40Q{x + 6} 0 {x - 4}-42" fill="none" stroke="#fff" stroke-width="3" '
                           'stroke-linecap="round"/>' for x in range(-36, 40, 8)),
        "brush10": '<ellipse rx="38" ry="20" fill="none" stroke="#fff" stroke-width="12"/>',
        "brush11": crumbs(5, 320, size=3), "ps1": crumbs(6, 120, size=6), "ps18": crumbs(7, 200, size=4),
        "ps20": crumbs(8, 40, size=10), "ps25": "".join(f'<path d="M-42 {y}H42" stroke="#fff" stroke-width="5"/>'
                                                        for y in range(-36, 40, 12)),
        "ps34": disc.format(30) + crumbs(9, 60, size=6), "ps55": f'<path d="{LEAF}" transform="scale(3)"/>',
        "ps80": crumbs(10, 150), "ps81": crumbs(11, 150), "ps82": crumbs(12, 150), "brush_test01": crumbs(13, 30, size=9),
        "brush_stars": stars(1, 7), "brush_stars1": stars(2, 7), "brush_stars20": stars(3, 5), "brush_stars21": stars(4, 9),
        "brush_hearts": stars(5, 6, heart), "brush_hearts1": stars(6, 6, heart),
        "brush_dots": stars(7, 9, disc.format(8)), "brush_dots1": stars(8, 9, disc.format(8)),
        "brush_circles": stars(9, 6, ring), "brush_circles1": stars(10, 6, ring), "brush_circles2": stars(11, 6, ring),
        "brush_circles4": stars(12, 6, ring),
        "brush_3lines": "".join(f'<path d="M-48 {y}H48" stroke="#fff" stroke-width="6"/>' for y in (-30, 0, 30)),
        "brush_laser01": "".join(f'<circle r="{r}" fill-opacity=".14"/>' for r in range(8, 48, 5)),
    }
    for name, figure in stamps.items():
        maker.picture(f"{BRUSHES}/{name}.png", drawing(f'<g fill="#fff">{figure}</g>', 96))
    # Lines with soft edges: opaque at the lower right corner, clear at the upper left one.
    fade = '<linearGradient id="fade" x1="0" y1="0" x2="1" y2="1"><stop offset=".1" stop-color="#fff" stop-opacity="0"/>' \
           '<stop offset=".9" stop-color="#fff"/></linearGradient><rect x="-16" y="-16" width="32" height="32" fill="url(#fade)"/>'
    maker.picture(f"{BRUSHES}/color.png", drawing(fade, 32))

    # Sheets of four stamps each, one beside the other.
    for number in (2, 3, 6):
        sheet = f"{BRUSHES}/sprites/brush_random_crayon{number:02}"
        frames = "".join(f'<g transform="translate({48 + 96 * i} 48)">{crumbs(20 + 10 * number + i, 130)}</g>' for i in range(4))
        maker.picture(f"{sheet}.png", drawing(f'<g fill="#fff">{frames}</g>', 384, 96, view=(0, 0, 384, 96)))
        maker.json(f"{sheet}.json", {"sheet": {"frames": [{"x": 96 * i, "y": 0, "width": 96, "height": 96} for i in range(4)],
                                               "sheetContentWidth": 384, "sheetContentHeight": 96}})
    maker.picture("assets/test/arrow.png", drawing(f'<g fill="#fff">{arrow}</g>', 64, view=(-48, -48, 96, 96)))


def skins(maker):
    """Faces and bodies to put together. Each picture is there twice: for the strip, and as large as it is worn."""
    parts = {"eye": ("eyeball1l", "st-eye-1"), "mouth": ("smile1", "st-mouth"), "nose": ("nose1", "nose"),
             "face": ("face1", None), "hair": ("hair1", None)}
    skin = '<circle r="66" fill="#ffd9a8"/>'
    hair = '<path d="M-66 30Q-74-62 0-62T66 30Q40-18 0-20T-66 30Z" fill="#b97c3d"/>'
    limb = '<rect x="-22" y="-60" width="44" height="120" rx="22" fill="{}"/>'
    drawings = {f"{kind}/{name}": f'<use href="#{block}"/>' if block else skin if kind == "face" else hair
                for kind, (name, block) in parts.items()}
    for role, colour in (("robot", "#7b8db0"), ("frog", "#2fbf62")):
        drawings[f"roles1/{role}/body"] = f'<rect x="-56" y="-66" width="112" height="132" rx="40" fill="{colour}"/>'
        for item in ("handL", "handR", "legL", "legR"):
            drawings[f"roles1/{role}/{item}"] = limb.format(colour)
    for path, figure in drawings.items():
        maker.picture(f"assets/thumbnails/{path}.png", drawing(figure, 144))
        maker.picture(f"assets/thumbnails/{path}_large.png", drawing(figure, 288, view=(-72, -72, 144, 144)))
    maker.json("assets/skins.json", {**{kind: [name] for kind, (name, _) in parts.items()}, "roles1": ["robot", "frog"]})


def photos(maker):
    """Taking and framing a picture. The masks are windows: white is seen."""
    folder = "assets/images/scene/draw/pictureCapture"
    for name, colour, sign in (("changCamera", GRAPE, "again"), ("captureOk", GREEN, "tick"), ("capClose", CORAL, "close"),
                               ("back2", SEA, "back"), ("camera", GRAPE, "camera"), ("album", GREEN, "gallery")):
        maker.picture(f"{folder}/{name}.png", button(colour, sign))
    sheet = '<rect x="-330" y="-190" width="660" height="370" rx="42" fill="#fffaf0" filter="url(#lift)"/>'
    maker.picture(f"{folder}/completeBase.png", drawing(sheet, 720, 440))
    maker.picture(f"{folder}/cover/circle_mask.png", drawing('<circle r="254" fill="#fff"/>', 512))
    maker.picture(f"{folder}/cover/rect_mask.png", drawing('<rect x="-98" y="-98" width="196" height="196" fill="#fff"/>', 200))


def recipe(maker):
    page(maker)
    papers(maker)
    brushes(maker)
    skins(maker)
    photos(maker)
