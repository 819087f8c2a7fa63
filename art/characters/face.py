"""Faces: two white eyes that look and blink, and what a full and happy creature shows instead."""


def eye(x, y, r):
    return f'<circle cx="{x}" cy="{y}" r="{r}" fill="#fffdf7" filter="url(#cut)"/>'


def pupil(x, y, r):
    return f'<circle cx="{x}" cy="{y}" r="{r}" fill="#25315f"/>' \
           f'<circle cx="{x - .36 * r}" cy="{y - .4 * r}" r="{.36 * r}" fill="#fff"/>' \
           f'<circle cx="{x + .36 * r}" cy="{y + .36 * r}" r="{.16 * r}" fill="#fff"/>'


def square(x, y, r):
    return x - r, y - r, 2 * r, 2 * r


def add_eyes(rig, parent, skin, *eyes, lash="#25315f"):
    """eyes: (name, x, y, radius, how far right and down it looks). Bones: "eyes", and "look" for the pupils."""
    rig.bone("eyes", 0, 0, parent)
    rig.bone("look", 0, 0, "eyes")
    for name, x, y, r, right, down in eyes:
        rig.part(f"{name}-eye", "eyes", square(x, y + 2, r + 12), eye(x, y, r))
    for name, x, y, r, right, down in eyes:
        rig.part(f"{name}-pupil", "look", square(x + right, y + down, .55 * r + 1), pupil(x + right, y + down, .55 * r))
    for name, x, y, r, right, down in eyes:
        rig.bone(f"{name}-lid", x, y - r, "eyes")
        line = f'<path d="M{x - .72 * r} {y + .12 * r}Q{x} {y + .74 * r} {x + .72 * r} {y + .12 * r}" fill="none" ' \
               f'stroke="{lash}" stroke-width="{.25 * r}" stroke-linecap="round"/>'
        rig.part(f"{name}-shut", f"{name}-lid", square(x, y, r + 3),
                 f'<circle cx="{x}" cy="{y}" r="{r + 2}" fill="{skin}"/>{line}', hidden=True)


def blink(names, length, *times):
    """Tracks of an animation of this length in which the eyes shut for a moment at these times."""
    tracks = {}
    for name in names:
        tracks[f"{name}_shut_fade"] = [(0, 0)] + [key for t in times for key in ((t, 1), (t + .19, 0))]
        tracks[f"{name}_lid_size"] = [(0, 1, .35)] + [
            key for t in times for key in ((t, 1, .35), (t + .06, 1, 1), (t + .12, 1, 1), (t + .19, 1, .35))] + [(length, 1, .35)]
    return tracks
