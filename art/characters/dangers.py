"""The two that are bad for marbles: Snap, who swallows every one, and Fizz, a bomb that is afraid of itself.

Both are drawn round their middle and shown small, so their rims and faces are stout. What marbles touch on the bench:
for Snap a rectangle of 124 x 124, for Fizz a circle 100 wide.
"""
from face import add_eyes, blink
from rig import Rig

RIM = 'fill="#fffdf7" stroke="#fffdf7" stroke-width="28" stroke-linejoin="round"'
SCALE = 2


def zigzag(left, top, count, width, height):
    """A row of teeth that hang from a line, or stand on it when the height is negative."""
    points = "".join(f"L{left + (i + .5) * width:g} {top + height}L{left + (i + 1) * width:g} {top}" for i in range(count))
    return f'<path d="M{left} {top}{points}Z" fill="#fffdf7" stroke="#fffdf7" stroke-width="6" stroke-linejoin="round"/>'


def snap():
    rig = Rig("monster_trap", SCALE, shown=.2)
    rig.bone("ground", 0, 150)
    rig.bone("top", 0, 30, "ground")  # the upper jaw, which falls shut
    lower = "M-140 78H140V96Q140 146 86 146H-86Q-140 146-140 96Z"
    upper = "M-140 0V-40Q-140-146-24-146H24Q140-146 140-40V0Z"
    horns = "M-124-92-120-150Q-116-160-106-152L-64-126ZM124-92 120-150Q116-160 106-152L64-126Z"
    rig.part("top-rim", "top", (-174, -174, 348, 210), f'<path d="{horns}{upper}" {RIM} filter="url(#board)"/>')
    rig.part("rim", "ground", (-174, -174, 348, 348), f'''<g {RIM} filter="url(#board)"><path d="{lower}"/>
        <rect x="-126" y="-10" width="252" height="100"/></g>''')
    rig.part("throat", "ground", (-132, -14, 264, 130), f'''
        <rect x="-130" y="-12" width="260" height="110" fill="#5b1d58"/>
        <path d="M-74 112Q-78 44-30 46 0 48 0 58 0 48 30 46 78 44 74 112Z" fill="#ff7f9d"/>''')
    rig.part("bottom", "ground", (-160, 30, 320, 134), f'''{zigzag(-130, 82, 5, 52, -28)}
        <path d="{lower}" fill="#7a4be8" filter="url(#cut)"/>
        <g fill="#9467f7"><circle cx="-92" cy="108" r="13"/><circle cx="-56" cy="120" r="8"/><circle cx="96" cy="112" r="11"/>
        </g>''')
    rig.part("top", "top", (-160, -164, 320, 222), f'''{zigzag(-130, -4, 5, 52, 32)}<path d="{horns}" fill="#ffbe1f"/>
        <path d="{upper}" fill="#9467f7" filter="url(#cut)"/>''')
    add_eyes(rig, "top", "#9467f7", ("left", -52, -62, 48, 8, 4), ("right", 52, -62, 48, -8, 4))
    rig.part("brows", "eyes", (-116, -130, 232, 80), '''
        <path d="M-108-116H108V-100L8-74Q0-70-8-74L-108-100Z" fill="#9467f7"/><path d="M-96-100-16-78M96-100 16-78"
        fill="none" stroke="#5a2fc4" stroke-width="15" stroke-linecap="round"/>''')

    rig.animate("anim_blink", **blink(("left", "right"), 4.8, 1.7, 3.9),
                top_move=[(0, 0, 0), (.8, 0, 9), (1.6, 0, 0), (2.4, 0, 9), (3.2, 0, 0), (4, 0, 9), (4.8, 0, 0)],
                look_move=[(0, 0, 0), (.7, 0, 0), (.85, -15, -2), (1.6, -15, -2), (1.8, 15, -2), (2.9, 15, -2), (3.1, 0, 0),
                           (4.8, 0, 0)])
    # The jaw falls in time with the first bite, chews, gulps, and opens again.
    rig.animate("eating",
                top_move=[(0, 0, -14), (.07, 0, 78), (.16, 0, 52), (.24, 0, 78), (.32, 0, 56), (.4, 0, 78), (.9, 0, 78),
                          (1.1, 0, -8), (1.25, 0, 0)],
                ground_size=[(0, .97, 1.04), (.08, 1.07, .92), (.18, 1), (.26, 1.04, .96), (.46, 1), (.55, .92, 1.08),
                             (.68, 1.07, .93), (.82, 1), (1.25, 1)],
                look_move=[(0, 0, 10), (.1, 0, 0), (.5, 0, 12), (.8, 0, 12), (1.1, 0, 0), (1.25, 0, 0)])
    rig.settle("anim_blink")
    return rig


def fizz():
    rig = Rig("monster_bomb", SCALE, shown=.17621)
    rig.bone("ball", 0, 120)
    rig.bone("spark", 92, -164, "ball")
    ball = '<circle r="128"/><rect x="-42" y="-150" width="84" height="44" rx="14"/>'
    fuse = 'd="M0-146Q6-192 46-184 74-178 90-166" fill="none" stroke-linecap="round"'
    # As much air below as above, so that the ball is the middle of the whole figure.
    rig.part("rim", "ball", (-222, -222, 444, 444),
             f'<g filter="url(#board)"><path {fuse} stroke="#fffdf7" stroke-width="44"/><g {RIM}>{ball}</g></g>')
    rig.part("body", "ball", (-140, -200, 280, 340), f'''<path {fuse} stroke="#d99d5a" stroke-width="17"/>
        <rect x="-42" y="-150" width="84" height="60" rx="14" fill="#7b8db0" filter="url(#cut)"/>
        <circle r="128" fill="#3a4a86" filter="url(#cut)"/>
        <path d="M-98-34A104 104 0 0 1-50-92" fill="none" stroke="#7f92d6" stroke-width="17" stroke-linecap="round"/>
        <g fill="#e8627a" fill-opacity=".75"><ellipse cx="-90" cy="42" rx="21" ry="15"/><ellipse cx="90" cy="42" rx="21" ry="15"/>
        </g>''')
    add_eyes(rig, "ball", "#3a4a86", ("left", -46, -8, 43, 7, -6), ("right", 46, -8, 43, -7, -6), lash="#a9b8ee")
    rig.part("brows", "eyes", (-104, -86, 208, 50), '''<path d="M-90-52-40-72M90-52 40-72" fill="none" stroke="#ffbe1f"
        stroke-width="15" stroke-linecap="round"/>''')
    rig.bone("mouth", 0, 72, "ball")
    rig.part("mouth", "mouth", (-52, 46, 104, 50), '''
        <path d="M-36 84Q0 44 36 84" fill="#fffdf7" stroke="#fffdf7" stroke-width="12" stroke-linejoin="round"/>
        <path d="M-24 79H24M-9 66V84M9 66V84" stroke="#3a4a86" stroke-width="5"/>''')
    star = "M0-44 12-18 38-26 24-2 44 18 16 20 8 46-10 24-36 34-26 8-46-8-18-16Z"
    rig.part("spark", "spark", (36, -220, 112, 112), f'''<g transform="translate(92 -164)" stroke-linejoin="round">
        <path d="{star}" fill="#ff5f55" stroke="#fffdf7" stroke-width="15"/><path d="{star}" fill="#ff5f55"/>
        <path d="{star}" transform="scale(.62) rotate(20)" fill="#ffd84a"/></g>''')

    flicker = [(.15 * i, (1, .78, 1.12, .86)[i % 4]) for i in range(32)] + [(4.8, 1)]
    rig.animate("anim_blink", **blink(("left", "right"), 4.8, 1.2, 1.5, 3.6),
                spark_size=flicker, spark_turn=[(.3 * i, (0, 24, -18, 10)[i % 4]) for i in range(16)] + [(4.8, 0)],
                ball_turn=[(0, 0), (2.3, 0), (2.38, 3), (2.46, -3), (2.54, 3), (2.62, -3), (2.7, 0), (4.8, 0)],
                look_move=[(0, 0, 0), (1.9, 0, 0), (2.1, 10, -12), (3.5, 10, -12), (3.8, 0, 0), (4.8, 0, 0)],
                mouth_size=[(0, 1), (2.2, 1), (2.35, 1.15, .9), (3.2, 1.15, .9), (3.5, 1), (4.8, 1)])
    return rig
