"""Marble sheets: full squares, bright in the middle, deep at the edge. The game cuts the disc and adds the rim."""
import base64
from pathlib import Path

from kit import drawing

FOLDER = "assets/images/sprites"
FRAME, SPACE, COLUMNS = 128, 4, 8
WIZARD = "assets/images/scene/work_bench/marble_select"
FLAGS = Path("/usr/share/iso-flags-svg/country-squared")

GLINT = '<path d="M-45-12A47 47 0 0 1-12-45" fill="none" stroke="#fff" stroke-opacity=".92" stroke-width="11" ' \
        'stroke-linecap="round"/><circle cx="6" cy="-46" r="5" fill="#fff" fill-opacity=".92"/>' \
        '<path d="M20 44A48 48 0 0 0 44 20" fill="none" stroke="#fff" stroke-opacity=".38" stroke-width="8" ' \
        'stroke-linecap="round"/>'

# name: middle, glass, edge, figure
COLOURS = {
    "coral": ("#ff8676", "#f5483f", "#b3152f", "#fff1dc"),
    "tangerine": ("#ffc07d", "#ff8b2b", "#bd4300", "#fff6d8"),
    "sun": ("#ffdc5c", "#ffb400", "#d06a00", "#ffffff"),
    "lime": ("#eaf68c", "#a8d32a", "#5b8a0a", "#fffde0"),
    "leaf": ("#84eb8f", "#27b958", "#0c7d46", "#fff27a"),
    "mint": ("#c5f9df", "#55dba2", "#128a68", "#ffffff"),
    "teal": ("#86efe6", "#16b3ab", "#07696f", "#fff1a8"),
    "sky": ("#c2f0ff", "#4fc0f7", "#1474bd", "#ffffff"),
    "sea": ("#74d8ff", "#1784f2", "#0c4bb0", "#ffffff"),
    "night": ("#94a5e8", "#4456a8", "#1c2560", "#ffd94a"),
    "grape": ("#c9a6ff", "#8d55f0", "#5227b0", "#7df0e0"),
    "berry": ("#ffa6e6", "#dd48b3", "#8d1c78", "#ffe9f8"),
    "rose": ("#ffd3dd", "#ff86a4", "#c43c66", "#ffffff"),
    "cocoa": ("#dcab82", "#a86b3f", "#61331a", "#ffe2b8"),
    "pearl": ("#ffffff", "#eaeef7", "#a2aecd", "#ff7d9e"),
    "smoke": ("#dfe5ee", "#9aa7ba", "#56637a", "#ffffff"),
}

BLADE = '<path d="M0 0C14-10 22-34 4-70L44-70C46-34 26-6 0 0Z" fill-opacity=".95"/>' \
        '<path d="M0 0C8-12 10-36-14-70L4-70C22-34 14-10 0 0Z" fill="#fff" fill-opacity=".35"/>'
SWIRL = "".join(f'<g transform="rotate({turn})">{BLADE}</g>' for turn in (0, 120, 240))
RIBBON = '<path d="M-30-70C-56-34-4-22-16 14-24 38-22 54-14 70H30C56 34 4 22 16-14 24-38 22-54 14-70Z" fill-opacity=".95"/>' \
         '<path d="M-48-70C-74-34-22-22-34 14-42 38-40 54-32 70M48 70C74 34 22 22 34-14 42-38 40-54 32-70" fill="none" ' \
         'stroke="#fff" stroke-opacity=".4" stroke-width="11"/>'

EMOJIS = {
    # name: ground (a colour of above), drawings of kit-faces.svg from back to front
    "laugh": ("sun", "eyes-dots mouth-laugh"),
    "happy": ("sun", "cheeks eyes-happy mouth-laugh"),
    "smile": ("leaf", "eyes-dots mouth-smile"),
    "wink": ("sun", "eyes-wink mouth-tongue"),
    "cool": ("sun", "eyes-cool mouth-smile"),
    "love": ("sun", "eyes-love mouth-laugh"),
    "stars": ("grape", "eyes-stars mouth-laugh"),
    "oh": ("sky", "eyes-wide mouth-oh"),
    "grin": ("sun", "eyes-happy mouth-grin"),
    "asleep": ("sky", "cheeks eyes-asleep mouth-oh"),
    "shy": ("rose", "cheeks eyes-asleep mouth-smile"),
    "silly": ("lime", "eyes-wide mouth-tongue"),
    "monster": ("coral", "eyes-wide mouth-tooth"),
    "cyclops": ("teal", "eyes-one mouth-tooth"),
    "goblin": ("leaf", "eyes-one mouth-grin"),
    "ghost": ("pearl", "cheeks eyes-dots mouth-oh"),
    "cat": ("tangerine", "animal-cat eyes-dots mouth-cat"),
    "bear": ("cocoa", "animal-bear eyes-dots mouth-cat"),
    "panda": ("pearl", "animal-panda mouth-cat"),
    "frog": ("leaf", "animal-frog"),
    "chick": ("sun", "cheeks animal-chick eyes-dots"),
    "pig": ("rose", "animal-pig eyes-dots"),
    "fox": ("tangerine", "animal-fox eyes-dots"),
    "penguin": ("night", "animal-penguin eyes-dots"),
}

CRATERS = '<g fill="{0}"><circle cx="-18" cy="-14" r="15"/><circle cx="24" cy="10" r="18"/><circle cx="-22" cy="30" r="11"/>' \
          '<circle cx="22" cy="-34" r="10"/><circle cx="-46" cy="6" r="8"/><circle cx="6" cy="50" r="9"/></g>'
BANDS = '<path d="M-64-44Q-20-32 20-42T64-40V-20Q20-12-20-20T-64-18ZM-64 8Q-30 0 10 8T64 4V26Q20 34-20 26T-64 30Z" fill="{0}"/>'
PLANETS = {
    # name: ground, edge, figures
    "sun": ("#ffc21f", "#e05a00", "".join(f'<path d="M-10-38 0-66 10-38Z" transform="rotate({turn})" fill="#ff8a1f" '
                                          'stroke="#ff8a1f" stroke-width="6" stroke-linejoin="round"/>'
                                          for turn in range(0, 360, 45)) + '<circle r="34" fill="#ffe06a"/>'),
    "mercury": ("#c3b6a8", "#6b5a4e", CRATERS.format("#9c8d80")),
    "venus": ("#f6d79a", "#b56a1c", BANDS.format("#e9b25e") + '<path d="M-64 46Q0 36 64 48V64H-64Z" fill="#e9b25e"/>'),
    "earth": ("#2f8cf2", "#0c3f9c", '<path d="M-54-30Q-34-56-8-50 6-40-8-28-24-24-22-8-40 2-50-10ZM6-18Q30-36 52-18 60 6 44 22 '
                                    '32 44 20 34 24 12 8 6ZM-34 22Q-14 12-8 30-14 54-28 50Z" fill="#51d66e"/>'
                                    '<path d="M-36 8H-8M14-40H40M8 48H34" stroke="#fff" stroke-opacity=".85" stroke-width="9" '
                                    'stroke-linecap="round"/>'),
    "moon": ("#eef0f6", "#8c97b8", CRATERS.format("#cfd6e6")),
    "mars": ("#ef6a42", "#962a14", '<path d="M-54 4Q-28-14 0 0T54-8" fill="none" stroke="#b93f20" stroke-width="13" '
                                   'stroke-linecap="round"/><path d="M-30-64Q0-38 30-64Z" fill="#fffdf7"/>'
                                   '<circle cx="20" cy="32" r="12" fill="#b93f20"/><circle cx="-22" cy="36" r="7" fill="#b93f20"/>'),
    "jupiter": ("#ffcf8a", "#a03c14", BANDS.format("#ef8a4a") + '<path d="M-64 44Q0 36 64 46V64H-64Z" fill="#d9683a"/>'
                                      '<ellipse cx="18" cy="16" rx="17" ry="10" fill="#fff3d6"/>'),
    "saturn": ("#f3cf7e", "#a8701c", '<path d="M-64-34Q0-24 64-34V-18Q0-8-64-18Z" fill="#ffe6ad"/><g transform="rotate(-18)">'
                                     '<path d="M-80 4Q0 44 80 4" fill="none" stroke="#8a5a2c" stroke-width="20"/>'
                                     '<path d="M-80 2Q0 42 80 2" fill="none" stroke="#fff0c9" stroke-width="10"/></g>'),
    "uranus": ("#a6f0ea", "#2893a0", '<path d="M-30-70Q-8 0-30 70H-8Q16 0-8-70ZM18-70Q42 0 18 70H30Q56 0 30-70Z" fill="#d6fffb"/>'),
    "neptune": ("#3d6df5", "#16267e", '<path d="M-46-16Q-20-26 6-16M-14 14Q20 2 48 14M-36 38Q-16 30 4 38" fill="none" '
                                      'stroke="#a9c4ff" stroke-width="10" stroke-linecap="round"/>'),
    "pluto": ("#d9b99a", "#7a5238", '<path d="M0 38C-44 8-30-26 0-8 30-26 44 8 0 38Z" fill="#fff3e0"/>'),
    "candy": ("#ffa6d5", "#a8328a", "".join(f'<path d="M0 0Q30-26 14-74H50Q56-20 0 0Z" transform="rotate({turn})" fill="#fffdf7"/>'
                                            for turn in range(0, 360, 60))),
    "lava": ("#4a3a52", "#1c1230", '<path d="M-54-24-22-30-8-8 22-18 30-50M-8-8-18 24 10 44M-18 24-52 28M22-18 50 6 34 34" fill="none" '
                                   'stroke="#ff8a1f" stroke-width="10" stroke-linecap="round" stroke-linejoin="round"/>'),
    "ice": ("#dcf6ff", "#3f9bd6", "".join(f'<path d="M0 0V-46M-13-38 0-26 13-38" transform="rotate({turn})" fill="none" stroke="#6cc4f5" '
                                          'stroke-width="8" stroke-linecap="round" stroke-linejoin="round"/>'
                                          for turn in range(0, 360, 60))),
    "jungle": ("#2fbf62", "#0a5c3c", CRATERS.format("#b6f08a")),
    "twilight": ("#9467f7", "#3b1b8c", '<path d="M-64 14Q-20-10 20 8T64-2V64H-64Z" fill="#5b35c9"/><path d="M-22-40-17-29-6-24-17-19-22-8'
                                       '-27-19-38-24-27-29Z" fill="#ffe06a"/><circle cx="28" cy="-24" r="7" fill="#ffe06a"/>'
                                       '<circle cx="4" cy="34" r="8" fill="#c9a6ff"/>'),
}

def glass(name):
    """The gradients of a colour: the ground, and the deep edge that lies over the figure."""
    middle, body, edge, _ = COLOURS[name]
    gradient = '<radialGradient id="{0}-{1}" gradientUnits="userSpaceOnUse" cx="0" cy="0" r="64">{2}</radialGradient>'
    return gradient.format("body", name, f'<stop offset="0" stop-color="{middle}"/><stop offset=".62" stop-color="{body}"/>'
                                         f'<stop offset="1" stop-color="{edge}"/>') + edge_gradient(name, edge)


def edge_gradient(name, colour):
    return f'<radialGradient id="edge-of-{name}" gradientUnits="userSpaceOnUse" cx="0" cy="0" r="64"><stop offset=".5" ' \
           f'stop-color="{colour}" stop-opacity="0"/><stop offset="1" stop-color="{colour}" stop-opacity=".85"/></radialGradient>'


def square(fill):
    return f'<rect x="-64" y="-64" width="128" height="128" fill="{fill}"/>'


def colour_frames():
    """What shows in a marble's middle is the colour of its trail."""
    for figure, ending in ((SWIRL, ""), (RIBBON, "-ribbon")):
        for name, colours in COLOURS.items():
            yield name + ending, f'{square(f"url(#body-{name})")}<g fill="{colours[3]}">{figure}</g>' \
                                 f'<circle r="12" fill="{colours[1]}"/>' \
                                 f'{square(f"url(#edge-of-{name})")}{GLINT}'


def emoji_frames():
    for name, (ground, drawings) in EMOJIS.items():
        face = "".join(f'<use href="#{drawing}"/>' for drawing in drawings.split())
        # Ears need the room where the glint is bright.
        glint = GLINT.replace(".92", ".4") if "animal" in drawings else GLINT
        yield name, square(COLOURS[ground][1]) + face + square(f"url(#edge-of-{ground})") + glint


def planet_frames():
    for name, (ground, edge, figures) in PLANETS.items():
        yield name, edge_gradient(f"planet-{name}", edge) + square(ground) + figures + \
            square(f"url(#edge-of-planet-{name})") + GLINT


def number_frames(count=32):
    grounds = ("coral", "sea", "leaf", "grape", "tangerine", "teal", "berry", "night")
    for number in range(1, count + 1):
        text = str(number)
        strokes = "".join(f'<use href="#digit-{digit}" x="{(i - (len(text) - 1) / 2) * 44}"/>'
                          for i, digit in enumerate(text))
        if text in "69":
            strokes += '<path d="M-12 38H12"/>'  # upside down, one is the other
        size = 1.2 if len(text) == 1 else 1
        ground = grounds[(number - 1) % len(grounds)]
        lines = f'<g fill="none" stroke-linecap="round" stroke-linejoin="round" transform="scale({size})">' \
                f'<g stroke="{COLOURS[ground][2]}" stroke-opacity=".5" stroke-width="14" transform="translate(0 5)">{strokes}</g>' \
                f'<g stroke="#fff" stroke-width="13">{strokes}</g></g>'
        yield text, square(f"url(#body-{ground})") + square(f"url(#edge-of-{ground})") + lines + GLINT.replace(".92", ".6")


def flag_frames():
    for code in ("ar at au be br ca ch cl cm cn co cz de dk dz ee eg es fi fr gb gh gr hu id ie il in is it jm jp "
                 "ke kr ma mx ng nl no nz pa pe ph pk pl ps pt ro rs se sn th tn tr tz ua us uy vn za bd sg sk ci").split():
        picture = base64.b64encode((FLAGS / f"{code}.svg").read_bytes()).decode()
        yield code, f'<image x="-64" y="-64" width="128" height="128" href="data:image/svg+xml;base64,{picture}"/>' \
                    f'{square("url(#glass-edge)")}{GLINT}'


def sheet(maker, name, frames, definitions=""):
    """Frames stand 4 apart and are drawn 2 larger on each side, so that no neighbour shines through."""
    step = FRAME + SPACE
    frames = list(frames)
    assert len(frames) % 8 == 0, f"{name} has {len(frames)} frames: the game offers marbles by eights"
    cells, records = [], []
    for i, (title, body) in enumerate(frames):
        x, y = i % COLUMNS * step, i // COLUMNS * step
        cells.append(f'<svg x="{x}" y="{y}" width="{step}" height="{step}" viewBox="-64 -64 128 128">{body}</svg>')
        records.append({"name": title, "x": x + SPACE // 2, "y": y + SPACE // 2, "width": FRAME, "height": FRAME})
    width, height = COLUMNS * step, len(frames) // COLUMNS * step
    maker.picture(f"{FOLDER}/{name}.png", drawing(definitions + "".join(cells), width, height, (0, 0, width, height)))
    maker.json(f"{FOLDER}/{name}.json", {
        "sheet": {"frames": records, "sheetContentWidth": width, "sheetContentHeight": height},
        "frameIndex": {record["name"]: i + 1 for i, record in enumerate(records)}})


def marble(body, x, y, radius):
    """As the game shows it: cut and rimmed."""
    return f'<g transform="translate({x} {y}) scale({radius / 64:.4f})"><g clip-path="url(#disc64)">{body}</g>' \
           '<circle r="61.5" fill="none" stroke="#2a2a3a" stroke-opacity=".32" stroke-width="5"/></g>'


def wizard(maker, name, frames, shown, definitions=""):
    """The button of a marble type: three of its marbles, cut out of paper together."""
    bodies = dict(frames)
    places = ((-94, 30, 60), (94, 30, 60), (0, -10, 96))
    paper = "".join(f'<circle cx="{x}" cy="{y}" r="{radius + 10}"/>' for x, y, radius in places)
    body = f'<g fill="#fffdf7" filter="url(#board)">{paper}</g>' + \
           "".join(marble(bodies[title], *place) for title, place in zip(shown, places))
    maker.picture(f"{WIZARD}/{name}.png", drawing(definitions + body, 336, 256))


def recipe(maker):
    glasses = "".join(glass(name) for name in COLOURS)
    sheet(maker, "colors", colour_frames(), glasses)
    sheet(maker, "emojis", emoji_frames(), glasses)
    sheet(maker, "planets", planet_frames())
    sheet(maker, "numbers", number_frames(), glasses)
    sheet(maker, "flags2", flag_frames())
    wizard(maker, "colors", colour_frames(), ("sun", "leaf", "coral"), glasses)
    wizard(maker, "emojis", emoji_frames(), ("panda", "cyclops", "laugh"), glasses)
    wizard(maker, "planets", planet_frames(), ("moon", "saturn", "earth"))
    wizard(maker, "numbers", number_frames(), ("2", "3", "1"), glasses)
    wizard(maker, "flags2", flag_frames(), ("jp", "ca", "br"))
