"""What levels show while they are played: dust, fountains, rain, snow, flowing water, thoughts, and a car's buttons."""
from math import cos, pi, sin

from kit import drawing

GAME, PARTICLE = "assets/images/scene/game", "assets/images/scene/particle"
PAPER, SUN = "#fffdf7", "#ffbe1f"
FLOW = 993  # so far apart stand the pictures of flowing water

SPRAY = ((0, -48, 12), (-27, -36, 10), (26, -38, 9), (-46, -12, 11), (47, -15, 10), (-52, 18, 8), (54, 16, 9),
         (-8, -20, 7), (20, -10, 8), (-24, 4, 7))
BOLTS = ("M10-124-34-22H-4L-26 42H2L-12 122 40 14H12L34-46H6L34-124Z",
         "M-14-124-36-40-10-46-24 22 4 14-6 122 36-10 10-2 26-66-2-58 16-124Z",
         "M18-124-20-58 4-48-36 20-8 28-30 122 34 6 8-4 40-66 14-76 42-124Z")

# name: colour, sign of the kit. Their middle stands 0.35 of their width from the edges of the screen.
BUTTONS = {"pauseButton": ("#ff5f55", "pause"), "horn-off": ("#9467f7", "horn"), "horn-on": ("#9467f7", "honk"),
           "light-off": ("#7b8db0", "lamp"), "light-on": ("#9467f7", "shine")}


def puff(x, y, radius):
    bumps = "".join(f'<circle cx="{x + radius * sin(turn):.1f}" cy="{y - radius * cos(turn):.1f}" r="{radius / 2}"/>'
                    for turn in (2 * pi * i / 7 for i in range(7)))
    return f'<circle cx="{x}" cy="{y}" r="{radius}"/>{bumps}'


def particles(maker):
    # Many clouds of dust lie on one another, turned anyhow: what one leaves free, others fill.
    dust = "".join(puff(*each) for each in ((-62, -30, 32), (38, -64, 26), (66, 26, 34), (-14, 66, 28), (-4, -2, 22)))
    maker.picture(f"{PARTICLE}/smoke3.png", drawing(f'<g fill="#fff" opacity=".17">{dust}</g>', 256))
    # A fountain's water grows while it rises and falls: so its drops fly apart.
    spray = "".join(f'<circle cx="{x}" cy="{y}" r="{radius}"/>' for x, y, radius in SPRAY)
    maker.picture(f"{PARTICLE}/water_ps1.png",
                  drawing(f'<g fill="#c2f0ff" stroke="#4fc0f7" stroke-width="3">{spray}</g>', 128))
    maker.picture("liquidParticle.png", drawing('<circle r="15" fill="#fff"/>', 32))


def weather(maker):
    drop = '<path d="M0-71C3-34 8 20 8 63A8 8 0 0 1-8 63C-8 20-3-34 0-71Z" fill="#fff"/>'
    maker.picture(f"{GAME}/raindrop.png", drawing(drop, 24, 150))
    arm = '<path d="M0 0V-23M-7-23 0-16 7-23" fill="none" stroke="#fff" stroke-width="6" stroke-linecap="round" ' \
          'stroke-linejoin="round"/>'
    flake = "".join(f'<g transform="rotate({turn})">{arm}</g>' for turn in range(0, 360, 60))
    maker.picture(f"{GAME}/snowflake.png", drawing(flake, 56))

    # The light of flash and bolt is added to what is behind it.
    rings = "".join(f'<circle cy="-192" r="{radius}" fill-opacity=".3"/>' for radius in (420, 330, 240, 150))
    sky = f'<g fill="#bcd8ff"><rect x="-256" y="-192" width="512" height="384" fill-opacity=".25"/>{rings}</g>'
    maker.picture(f"{PARTICLE}/flash2.png", drawing(sky, 512, 384))
    for number, bolt in enumerate(BOLTS, 1):
        edge = f'<path d="{bolt}" fill="#ffd84a" stroke="#ffd84a" stroke-width="8" stroke-linejoin="round"/>'
        core = f'<path d="{bolt}" fill="#fff" transform="scale(.6 .86)"/>'
        maker.picture(f"{PARTICLE}/lightning{number}.png", drawing(edge + core, 128, 256))


def waves(number, top, colour, foam):
    """So many on each picture, which is a little wider than its place: no gap shows between two."""
    step = FLOW / number
    line = f"M{-FLOW / 2 - step:.3f} {top}" + f"q{step / 4:.3f}-22 {step / 2:.3f} 0t{step / 2:.3f} 0" * (number + 2)
    return drawing(f'<path d="{line}V88H{-FLOW / 2 - step:.3f}Z" fill="{colour}"/>'
                   f'<path d="{line}" fill="none" stroke="{foam}" stroke-width="8"/>', FLOW + 8, 176)


def thoughts(maker):
    cloud = '<path d="M-62 46A40 40 0 0 1-74-30 46 46 0 0 1-18-72 52 52 0 0 1 62-48 40 40 0 0 1 66 46Z"/>' \
            '<circle cx="-6" cy="70" r="14"/><circle cx="2" cy="96" r="9"/>'
    idea = f'<path d="M0-50A32 32 0 0 0-18 8Q-14 12-14 18H14Q14 12 18 8A32 32 0 0 0 0-50Z" fill="{SUN}"/>' \
           '<path d="M-9 30H9" stroke="#25315f" stroke-width="10" stroke-linecap="round"/>' \
           '<path d="M-14-26A16 16 0 0 1-2-36" fill="none" stroke="#ffe79a" stroke-width="7" stroke-linecap="round"/>'
    maker.picture(f"{GAME}/thinking.png", drawing(f'<g fill="{PAPER}" filter="url(#board)">{cloud}</g>'
                                                  f'<g transform="translate(0 -8) scale(.9)">{idea}</g>', 232))
    plate = f'<rect x="-100" y="-62" width="200" height="120" rx="42" fill="{PAPER}" filter="url(#board)"/>' \
            '<rect x="-89" y="-52" width="178" height="96" rx="32" fill="#cfeaff" filter="url(#inlay)"/>'
    maker.picture(f"{GAME}/common/base.png", drawing(plate, 232, 152))


def recipe(maker):
    particles(maker)
    weather(maker)
    maker.picture(f"{GAME}/road-31.png", waves(7, -58, "#1f78e0", "#66b6ff"))  # behind
    maker.picture(f"{GAME}/road-30.png", waves(6, -18, "#2f8cf2", "#b7deff"))
    thoughts(maker)

    def button(name, colour, sign, size, scale=1.0):
        body = f'<use href="#disc" color="{colour}"/><use href="#s-{sign}" y="-2" color="{colour}"/>'
        maker.picture(f"{GAME}/{name}.png", drawing(f'<g transform="scale({scale})">{body}</g>', size))

    for name, (colour, sign) in BUTTONS.items():
        button(name, colour, sign, 268)
    for name, sign in (("left", "back"), ("right", "next")):
        button(name, "#1c7bf0", sign, 248, 1.7)
        button(f"{name}-press", "#1463c8", sign, 248, 1.6)
