"""The hungry ones: Pomi, a ball of paper fur that eats round things, her violet cousin who eats marbles, and Box, who eats
square things.

Both are drawn round their middle, in the size that they have on the bench. What others touch: of Pomi a circle 288
wide, of Box a rectangle of 280 x 268.
"""
from math import cos, pi, sin

from face import add_eyes, blink
from rig import Rig

RIM = 'fill="#fffdf7" stroke="#fffdf7" stroke-width="20" stroke-linejoin="round"'
SIDES = (("left", 1), ("right", -1))


def fur(count, radius, bulge):
    """A ring of paper scallops."""
    points = [(radius * cos(2 * pi * i / count), radius * sin(2 * pi * i / count)) for i in range(count + 1)]
    return f"M{points[0][0]:.1f} {points[0][1]:.1f}" + \
           "".join(f"A{bulge} {bulge} 0 0 1 {x:.1f} {y:.1f}" for x, y in points[1:]) + "Z"


def mirrored(box, flip):
    left, top, width, height = box
    return box if flip > 0 else (-left - width, top, width, height)


# fur from its edge to the face, cheeks, ears and feet, inside of the ears
CORAL = ("#e9453f", "#ff6558", "#ff7d6c", "#ffb0ac", "#ffbe1f", "#ff9a1f")
GRAPE = ("#6b46d6", "#8457ee", "#a17bfa", "#d8c6ff", "#28c9ba", "#1a9f95")


def cousin():
    return pomi("monster_marble", GRAPE)


def pomi(name="monster_circle", colours=CORAL):
    edge, fluff, face, cheeks, ears, inside = colours
    rig = Rig(name)
    rig.bone("ground", 0, 158)  # what it stands on: it squashes and stretches from here
    ear = "M-104-78C-122-112-116-146-96-158-72-150-54-130-50-108Z"
    feet = "M-84 142A32 26 0 0 1-20 142Q-20 158-34 158H-70Q-84 158-84 142Z" \
           "M20 142A32 26 0 0 1 84 142Q84 158 70 158H34Q20 158 20 142Z"
    for side, flip in SIDES:
        rig.bone(f"ear-{side}", -78 * flip, -92, "ground")
        rig.part(f"ear-{side}-rim", f"ear-{side}", mirrored((-130, -172, 94, 116), flip),
                 f'<path transform="scale({flip} 1)" d="{ear}" {RIM} filter="url(#board)"/>')
    rig.part("rim", "ground", (-176, -176, 352, 352),
             f'<g {RIM} filter="url(#board)"><path d="{feet}"/><path d="{fur(20, 134, 21.8)}"/></g>')
    for side, flip in SIDES:
        rig.part(f"ear-{side}", f"ear-{side}", mirrored((-118, -162, 72, 92), flip), f'''<g transform="scale({flip} 1)">
            <path d="{ear}" fill="{ears}"/>
            <path d="M-96-96C-108-116-106-134-94-144-80-136-70-126-66-114Z" fill="{inside}"/></g>''')
    rig.part("body", "ground", (-160, -160, 320, 320), f'''
        <path d="{feet}" fill="{ears}"/><path d="{fur(20, 134, 21.8)}" fill="{edge}"/>
        <path d="{fur(20, 116, 18.9)}" transform="rotate(9)" fill="{fluff}" filter="url(#cut)"/>
        <circle r="104" fill="{face}" filter="url(#cut)"/>''')
    add_eyes(rig, "ground", face, ("left", -41, -30, 39, 6, 5), ("right", 41, -30, 39, -6, 5))
    rig.bone("mouth", 0, 30, "ground")
    rig.part("mouth", "mouth", (-54, 22, 108, 60), '''
        <path d="M-50 26Q0 40 50 26 48 78 0 78-48 78-50 26Z" fill="#7a1f3f"/>
        <path d="M-32 66Q-18 52 0 54 18 52 32 66 18 78 0 78-18 78-32 66Z" fill="#ff9fb2"/>
        <path d="M-26 31-23 45Q-14 50-6 45L-4 34Z" fill="#fffdf7" stroke="#fffdf7" stroke-width="4"
              stroke-linejoin="round"/>''')
    rig.bone("jaw", 0, 8, "ground")
    rig.part("open", "jaw", (-70, -22, 140, 120), '''
        <ellipse cy="38" rx="66" ry="56" fill="#7a1f3f"/>
        <path d="M-44 78Q-20 56 0 62 20 56 44 78 24 94 0 94-24 94-44 78Z" fill="#ff9fb2"/>
        <path d="M-32-8-28 10Q-18 16-8 10L-6-14Z" fill="#fffdf7" stroke="#fffdf7" stroke-width="4"
              stroke-linejoin="round"/>''', hidden=True)
    rig.part("happy", "ground", (-100, -60, 200, 120), f'''
        <g fill="none" stroke="#25315f" stroke-width="11" stroke-linecap="round"><path d="M-70-18Q-42-51-14-18"/>
        <path d="M14-18Q42-51 70-18M-34 22Q0 62 34 22"/></g>
        <g fill="{cheeks}"><ellipse cx="-72" cy="14" rx="20" ry="15"/><ellipse cx="72" cy="14" rx="20" ry="15"/></g>
        ''', hidden=True)
    give_moods(rig, twitch=9, glance=1)
    return rig


def box():
    rig = Rig("monster_rect")
    rig.bone("ground", 0, 160)
    flap = "M-124-108-176-150Q-184-160-172-164L-92-170Q-84-170-80-162L-58-112Z"
    card = '<rect x="-130" y="-118" width="260" height="248" rx="22"/>'
    feet = '<rect x="-96" y="116" width="62" height="44" rx="20"/><rect x="34" y="116" width="62" height="44" rx="20"/>'
    for side, flip in SIDES:
        rig.bone(f"ear-{side}", -92 * flip, -108, "ground")
        rig.part(f"ear-{side}-rim", f"ear-{side}", mirrored((-196, -184, 152, 98), flip),
                 f'<path transform="scale({flip} 1)" d="{flap}" {RIM} filter="url(#board)"/>')
    # As much air above as below, so that the middle of the whole figure is that of the card.
    rig.part("rim", "ground", (-200, -184, 400, 380), f'<g {RIM} filter="url(#board)">{feet}{card}</g>')
    for side, flip in SIDES:
        rig.part(f"ear-{side}", f"ear-{side}", mirrored((-184, -174, 130, 70), flip), f'''<g transform="scale({flip} 1)">
            <path d="{flap}" fill="#c98a4a"/>
            <path d="M-118-111-164-150Q-168-155-162-157L-96-163-70-115Z" fill="#eebf85"/></g>''')
    rig.part("body", "ground", (-144, -130, 288, 292), f'''
        <g fill="#2fbf62">{feet}</g><g fill="#dfa463" filter="url(#cut)">{card}</g>
        <path d="M-116-104H116" stroke="#b97a3c" stroke-width="7" stroke-linecap="round" stroke-dasharray="1 13"/>
        <path d="M-26-122H26V-84L17-78 9-84 0-78-9-84-17-78-26-84Z" fill="#28c3b5" filter="url(#cut)"/>''')
    add_eyes(rig, "ground", "#dfa463", ("left", -44, -26, 46, 7, 5), ("right", 52, -34, 32, -4, 4))
    rig.bone("mouth", 0, 42, "ground")
    rig.part("mouth", "mouth", (-90, 34, 180, 78), '''
        <path d="M-86 38Q0 54 86 38 84 108 0 108-84 108-86 38Z" fill="#6b2d3f"/>
        <path d="M-52 94Q-30 74 0 76 30 74 52 94 32 108 0 108-32 108-52 94Z" fill="#ff9fb2"/>
        <path d="M-82 39Q-41 47 0 47 41 47 82 39L70 66 56 49 42 71 28 51 14 73 0 52-14 73-28 51-42 71-56 49-70 66Z"
              fill="#fffdf7" stroke="#fffdf7" stroke-width="3" stroke-linejoin="round"/>''')
    rig.bone("jaw", 0, 20, "ground")
    rig.part("open", "jaw", (-94, 2, 188, 114), '''
        <path d="M-90 8H90V98Q90 112 76 112H-76Q-90 112-90 98Z" fill="#6b2d3f"/>
        <path d="M-50 112Q-46 76 0 76 46 76 50 112Z" fill="#ff9fb2"/>
        <path d="M-90 6H90L75 34 60 10 45 34 30 10 15 34 0 10-15 34-30 10-45 34-60 10-75 34Z" fill="#fffdf7"/>''',
             hidden=True)
    rig.part("happy", "ground", (-118, -62, 236, 136), '''
        <g fill="none" stroke="#25315f" stroke-width="12" stroke-linecap="round"><path d="M-78-16Q-46-52-14-16"/>
        <path d="M26-18Q50-47 74-18M-44 40Q0 84 44 40"/></g>
        <g fill="#ff9f8a"><ellipse cx="-92" cy="26" rx="22" ry="16"/><ellipse cx="92" cy="26" rx="22" ry="16"/></g>
        ''', hidden=True)
    give_moods(rig, twitch=-14, glance=.6)
    return rig


def give_moods(rig, twitch, glance):
    """Waiting for food, blinking, eating. twitch: how far the ears turn, in degrees; glance: how far the eyes go."""
    breath = [(.6 * i, 1.015, .985) if i % 2 else (.6 * i, 1) for i in range(9)]
    rig.animate("normal",
                ground_size=breath,
                ear_left_turn=[(0, 0), (1.5, 0), (1.6, -twitch), (1.72, twitch / 2), (1.85, 0), (4.8, 0)],
                ear_right_turn=[(0, 0), (1.6, 0), (1.7, twitch), (1.82, -twitch / 2), (1.95, 0), (4.8, 0)],
                look_move=[(time, glance * x, glance * y) for time, x, y in (
                    (0, 0, 0), (1.1, 0, 0), (1.3, -11, -13), (2.2, -11, -13), (2.45, 3, -16), (3.2, 3, -16), (3.45, 0, 0),
                    (4.8, 0, 0))],
                mouth_size=[(0, 1), (1.2, 1), (1.5, 1.05, 1.18), (2.9, 1.05, 1.18), (3.3, 1), (4.8, 1)])
    rig.animate("anim_blink", **blink(("left", "right"), 5.3, 2.6, 4.4, 4.7))

    # Two bites and a gulp in time with the sound, then happy for a moment.
    gulp, end = .47, 1.5
    hidden = {f"{side}_{part}_fade": [(0, 1), (gulp, 0), (end, 1)] for side, _ in SIDES for part in ("eye", "pupil")}
    rig.animate("eating", **hidden,
                jaw_size=[(0, 1, .8), (.06, 1.06, 1.06), (.18, 1.03, .3), (.22, 1, .8), (.28, 1.06, 1.06), (.4, 1.03, .3),
                          (gulp, .6, .3), (end, 1)],
                open_fade=[(0, 1), (gulp, 0), (end, 0)],
                mouth_fade=[(0, 0), (end, 1)],
                happy_fade=[(0, 0), (gulp, 1), (end, 0)],
                eyes_move=[(0, 0, -12), (.06, 0, -24), (.18, 0, -10), (.28, 0, -24), (.4, 0, -10), (gulp, 0, 0), (end, 0, 0)],
                ground_size=[(0, 1), (.06, .97, 1.04), (.2, 1.03, .96), (.28, .97, 1.04), (.42, 1.03, .96), (.55, .93, 1.07),
                             (.68, 1.07, .93), (.82, .98, 1.02), (.95, 1), (end, 1)],
                ear_left_turn=[(0, 0), (.5, -twitch), (.62, twitch), (.8, -twitch / 2), (.95, 0), (end, 0)],
                ear_right_turn=[(0, 0), (.5, twitch), (.62, -twitch), (.8, twitch / 2), (.95, 0), (end, 0)])
    rig.settle("normal")
