"""Ropes, chains, springs and belts: pictures of their pieces, and the level files that tell how large and heavy these
are. The game makes the links; it only needs one to copy, and the points that they run between."""
import sys
from pathlib import Path

from kit import drawing

sys.path.append(str(Path(__file__).resolve().parent))

from levels import body, box, level, sprite  # noqa: E402

PICTURES = "assets/levels/godot/connectors"
LEVELS = "assets/levels/export/connectors"

# Blocks of the kit, and the sizes of their pictures.
PIECES = {"rope-link": (48, 24), "rope-end": (48, 48), "rope-bend": (40, 40), "chain-end": (48, 48),
          "coil": (36, 64), "coil-push": (20, 64), "coil-pull": (64, 64),
          "spring-end": (52, 52), "spring-end-push": (52, 52), "spring-end-pull": (52, 52),
          "ready-belt": (448, 112), "ready-wheel": (64, 64)}

# Links that hang in the air come to rest after a while. Belts weigh little, so that they stay straight between their
# wheels.
DRAG = {"linear_damping": 0.2, "angular_damping": 0.6}
LIGHT = {"linear_damping": 0.5, "angular_damping": 0.5, "gravity_scale": 0.3}


def piece(name, picture, x=0, y=0, **more):
    width, height = PIECES[picture]
    return sprite(name, width, height, x=x, y=y, res_path=f"res://vantor/connectors/{picture}.png", **more)


def end(name, picture, x, y=0, density=0.1, **more):
    """It touches nothing: it rides on the part that it is tied to."""
    touch = body("dynamic", density=density, is_sensor=True, mask=0, radius=24)
    return piece(name, picture, x, y, physic_properties={**touch, **more})


def rope(maker, name, link, ends, bend=None, half=128):
    points = [end("a", ends, -half), end("b", ends, half)]
    if bend:  # a bridge to begin with
        points = [end("a", ends, -half, 72), end("b", ends, half, 72), piece("c", bend, -half + 48, -72),
                  piece("d", bend, half - 48, -72)]
    maker.json(f"{LEVELS}/{name}.json", level(link, *points))


def recipe(maker):
    for name, (width, height) in PIECES.items():
        maker.picture(f"{PICTURES}/{name}.png", drawing(f'<use href="#{name}"/>', width, height, scale=2))
    maker.picture("assets/levels/material/rollers.png",
                  drawing('<rect width="64" height="48" fill="url(#mat-rollers)"/>', 64, 48, (0, 0, 64, 48), scale=2))

    # Its picture is longer than a link, since neighbours overlap.
    strand = {**piece("texture", "rope-link"), "width": 40,
              "physic_properties": {**body("dynamic", is_sensor=True, mask=0, group_index=-10, **box(40, 24)), **DRAG}}
    bead = sprite("texture", 40, 40, physic_properties={**body("dynamic", radius=20), **DRAG})
    rope(maker, "rope", strand, "rope-end")
    rope(maker, "rope-bent", strand, "rope-end", "rope-bend")
    rope(maker, "chain", bead, "chain-end")
    rope(maker, "chain-bent", bead, "chain-end", "rope-bend")

    # The more mass its ends have, the more a spring can bear. It weighs nothing.
    for name, coil in (("spring", "coil"), ("spring-push", "coil-push"), ("spring-pull", "coil-pull")):
        ends = coil.replace("coil", "spring-end")
        heavy = {"density": 16, "gravity_scale": 0, "linear_damping": 1}
        maker.json(f"{LEVELS}/{name}.json", level(piece("texture", coil), end("a", ends, -96, **heavy),
                                                  end("b", ends, 96, **heavy)))

    # A wheel of 128 fits into a belt of this height. The game takes a little off the body of a link.
    link = sprite("texture", 48, 20, physic_properties={**body("dynamic", friction=1, **box(48, 22)), **LIGHT})
    maker.json(f"{LEVELS}/belt.json", level(sprite("body", 256, 96), link))

    corners = [sprite(name, 8, 8, x=x, y=y, visible=False)
               for name, x, y in (("a", -128, -40), ("c", 128, -24), ("d", 128, 24), ("b", -128, 40))]
    band = sprite("body", 256, 80, physic_properties=body("dynamic", **box(256, 80)))
    maker.json(f"{LEVELS}/roller-chain.json", level(band, *corners))

    ready_belt(maker)


def ready_belt(maker):
    reach, speed = 168, 240  # of the wheels from the middle; in degrees a second, clockwise
    belt = body("static", friction=0.2, bounce=0)
    solid = belt["fixtures"][0]
    belt["fixtures"] = [{**solid, **box(2 * reach, 110)}] + \
        [{**solid, "vertices": half_disc(side * reach, side), "indices": fan(9)} for side in (-1, 1)]
    wheels = [piece(f"body{number}", "ready-wheel", x,
                    physic_properties=body("dynamic", is_sensor=True, mask=0, radius=32))
              for number, x in ((1, -reach), (2, reach))]
    axles = [{"type": "pivot", "name": f"axle{number}", "joint": True, "a": f"body{number}", "b": "belt1",
              "isMotorEnabled": True, "maxMotorTorque": 4300000, "motorSpeed": -speed} for number in (1, 2)]
    detector = sprite("detector", 448, 112, physic_properties=body("dynamic", is_sensor=True, **box(448, 112)))
    maker.json(f"{LEVELS}/ready-belt.json", level(piece("belt1", "ready-belt", physic_properties=belt), *wheels,
                                                  detector, *axles))


def half_disc(x, side, radius=55, steps=8):
    from math import cos, pi, sin
    turns = [pi * step / steps - pi / 2 for step in range(steps + 1)]
    return [round(value, 2) for turn in turns for value in (x + side * radius * cos(turn), radius * sin(turn))]


def fan(corners):
    return [index for corner in range(1, corners - 1) for index in (0, corner, corner + 1)]
