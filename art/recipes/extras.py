"""Pieces that a screen can be furnished with: splashes of water, and a bar that empties while a clock runs along it."""
from math import cos, pi, sin, radians
from random import Random

from kit import drawing

PENGUIN = "assets/images/scene/penguin"
CLOCKS = "assets/images/ui/fish", "assets/images/scene/common"  # each has the same one
# name: sheet, frame, where each frame begins
SPLASHES = {
    "sea_spray": ((408, 1096), (397, 211), (8, 228, 448, 668, 884)),
    "spray_sheet": ((356, 1428), (348, 170), (8, 188, 364, 544, 720, 900, 1076, 1256)),
    "ani_spray": ((400, 1872), (392, 162), (8, 180, 348, 520, 688, 860, 1028, 1200, 1368, 1540, 1708)),
}
WATER, LIGHT = "#4fc0f7", "#c2f0ff"


def splash(width, height, done, dice):
    """Drops that fly out of the middle of the lower edge, `done` from 0 to 1."""
    drops = []
    for angle in range(28, 153, 8):
        speed, size = dice.uniform(.75, 1.05), dice.uniform(9, 17)
        x = cos(radians(angle)) * speed * done * width * .5
        y = sin(radians(angle)) * speed * done * 3.2 - 2.9 * done * done
        if y > 0:
            drops.append((x, -min(y, .92) * (height - 32), size * (1 - .55 * done)))
    rest = 1 - done
    pool = f'<ellipse rx="{width * (.1 + .3 * done):.0f}" ry="{5 + 12 * rest:.0f}" cy="-{8 * rest:.0f}"/>'
    dots = "".join(f'<circle cx="{x:.1f}" cy="{y:.1f}" r="{r:.1f}"/>' for x, y, r in drops)
    glints = "".join(f'<circle cx="{x - r * .3:.1f}" cy="{y - r * .3:.1f}" r="{r * .35:.1f}"/>' for x, y, r in drops)
    return f'<g fill="#fffdf7" stroke="#fffdf7" stroke-width="8">{pool}{dots}</g><g fill="{WATER}">{pool}{dots}</g>' \
           f'<g fill="{LIGHT}">{glints}</g>'


def splash_sheet(name, sheet, frame, tops):
    (width, height), frames = frame, []
    for i, top in enumerate(tops):
        body = splash(width, height, (i + 1) / (len(tops) + 1), Random(name))
        frames.append(f'<svg x="8" y="{top}" width="{width}" height="{height}" '
                      f'viewBox="{-width / 2} {16 - height} {width} {height}">{body}</svg>')
    return drawing("".join(frames), *sheet, (0, 0, *sheet))


def clock():
    hours = "".join(f'<circle cx="{22 * sin(turn):.1f}" cy="{4 - 22 * cos(turn):.1f}" r="2.6"/>'
                    for turn in (0, pi / 2, pi, 3 * pi / 2))
    return f'<g transform="translate(0 -3) scale(.9)"><g filter="url(#cut)"><path d="M-12-30A9 9 0 0 1 12-30" fill="none" stroke="#b97c3d" stroke-width="7"/>' \
           f'<circle cy="4" r="35" fill="#fffdf7"/></g><circle cy="4" r="28" fill="#8ac6ff"/><g fill="#25315f">{hours}</g>' \
           '<path d="M0-12V4L11 11" fill="none" stroke="#25315f" stroke-width="6" stroke-linecap="round" stroke-linejoin="round"/></g>'


def recipe(maker):
    for name, (sheet, frame, tops) in SPLASHES.items():
        maker.picture(f"{PENGUIN}/{name}.png", splash_sheet(name, sheet, frame, tops))
    for folder in CLOCKS:
        maker.picture(f"{folder}/time_bar_frame.png", drawing(
            '<rect x="-387" y="-18" width="774" height="36" rx="18" fill="#fffdf7"/>'
            '<rect x="-380" y="-11" width="760" height="22" rx="11" fill="#d99d5a"/>', 775, 37))
        maker.picture(f"{folder}/time_bar.png", drawing(
            '<rect x="-380" y="-11" width="760" height="22" rx="11" fill="#ffbe1f"/>'
            '<rect x="-372" y="-7" width="744" height="6" rx="3" fill="#ffe79a"/>', 778, 41))
        maker.picture(f"{folder}/clock.png", drawing(clock(), 74, 85))
