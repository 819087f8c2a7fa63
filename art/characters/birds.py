"""Folded paper birds that cross the moving backdrops, in the tones of their sky."""
from rig import Rig


def bird(name, light, middle, dark):
    rig = Rig(name, folder="shape2", shown=.5)
    rig.bone("body", 0, 0)
    rig.bone("far-wing", 10, -6, "body")
    rig.bone("near-wing", 0, 0, "body")
    rig.part("far-wing", "far-wing", (-40, -130, 130, 150),
             f'<path d="M-24 0Q-10-88 60-118 74-50 34 4Z" fill="{dark}"/>')
    rig.part("body", "body", (-130, -70, 260, 140), f'''
        <path d="M-92-24-120-4-84 2Z" fill="{light}" stroke="{light}" stroke-width="6" stroke-linejoin="round"/>
        <path d="M-94-10Q-92-46-58-46-36-46-18-28 10-14 44-20L112-48Q114 0 70 22 30 42-14 38-88 34-94-10Z" fill="{middle}"/>
        <circle cx="-64" cy="-16" r="8" fill="{dark}"/>''')
    rig.part("near-wing", "near-wing", (-50, -136, 130, 160),
             f'<path d="M-30 0Q-34-84 24-126 52-62 40 2 4 22-30 0Z" fill="{light}"/>')
    # Three strokes of the wings, foreshortened as they come down, then a glide.
    strokes = [(.3 * i, 1, (1, .12)[i % 2]) for i in range(7)]
    wings = strokes + [(2.4, 1, .55), (3.3, 1, .62), (3.9, 1, 1)]
    rig.animate("animation", near_wing_size=wings, far_wing_size=wings,
                near_wing_turn=[(0, 0), (2.4, 14), (3.3, 14), (3.9, 0)],
                far_wing_turn=[(0, 0), (2.4, 10), (3.3, 10), (3.9, 0)],
                body_move=[(.3 * i, 0, (8, -10)[i % 2]) for i in range(7)] + [(3, 0, 14), (3.9, 0, 8)],
                body_turn=[(0, 0), (1.8, 0), (2.6, -5), (3.9, 0)])
    return rig


def violet_bird():
    return bird("bird_violet", "#a68ff0", "#9379e4", "#7d62d2")


def winter_bird():
    return bird("bird_winter", "#8fc2fb", "#72b0f5", "#4d92e8")


def desert_bird():
    return bird("bird_desert", "#efc795", "#e2ad74", "#c98a4f")
