"""Gears that bring their own axle: a picture and a level file of the same shape. The catalogue colours them."""
import sys
from math import cos, radians, sin
from pathlib import Path

from kit import drawing

sys.path.append(str(Path(__file__).resolve().parent))

from levels import body, level, sprite  # noqa: E402

PICTURES = "assets/levels/godot/gears"
TEETH = 12
# Radius of the tips and of the ground between them; half of a tooth there, in degrees.
DRAWN = 126, 102, 4.5, 9
# What others touch is smaller: gears still turn each other when they stand somewhat too close or too far. Its teeth are
# nearly pointed, or they would catch on each other's tips.
FIRM = 120, 92, 0.5, 7
HOLES, HOLE_AT, HOLE = 4, 58, 24


def around(radius, degrees):
    return round(radius * cos(radians(degrees)), 2), round(radius * sin(radians(degrees)), 2)


def tooth(number, shape):
    middle = 360 / TEETH * number
    tip, ground, tip_angle, ground_angle = shape
    return [around(ground, middle - ground_angle), around(tip, middle - tip_angle), around(tip, middle + tip_angle),
            around(ground, middle + ground_angle)]


def picture(holes):
    # White, with a grey line that the colour darkens.
    corners = " ".join(f"{x:g},{y:g}" for number in range(TEETH) for x, y in tooth(number, DRAWN))
    path = f"M{corners}Z"
    for number in range(holes):
        x, y = around(HOLE_AT, 45 + 360 / holes * number)
        path += f"M{x - HOLE:g},{y:g}a{HOLE},{HOLE} 0 1 0 {2 * HOLE},0a{HOLE},{HOLE} 0 1 0 {-2 * HOLE},0Z"
    gear = f'<path d="{path}" fill="#fff" fill-rule="evenodd" stroke="#888" stroke-width="4" stroke-linejoin="round"/>'
    return drawing(gear, 256, scale=2)


def gear_body():
    description = body("dynamic", radius=FIRM[1] + 1)
    disc = description["fixtures"][0]
    teeth = {key: value for key, value in disc.items() if key != "radius"}
    teeth["vertices"] = [value for number in range(TEETH) for point in tooth(number, FIRM) for value in point]
    teeth["indices"] = [4 * number + corner for number in range(TEETH) for corner in (0, 1, 2, 0, 2, 3)]
    return {**description, "fixtures": [disc, teeth]}


def recipe(maker):
    def axle(sign, size):
        return sprite("anchor", size, size, res_path=f"res://vantor/connectors/{sign}-view.png",
                      physic_properties=body("static", is_sensor=True, mask=0, radius=8))

    empty = {"type": "group", "name": "holes", "children": []}
    maker.picture(f"{PICTURES}/gear.png", picture(0))
    maker.picture(f"{PICTURES}/gear-with-hole.png", picture(HOLES))
    # The driven one has a level of its own: saved parts find their row, and with it their colour, by script and level.
    for name, figure, rest in (("gear", "gear", axle("pin", 44)), ("driven-gear", "gear", axle("motor", 72)),
                               ("gear-with-hole", "gear-with-hole", empty)):
        wheel = sprite("body", res_path=f"res://vantor/gears/{figure}.png", physic_properties=gear_body())
        detector = sprite("detector", physic_properties=body("dynamic", is_sensor=True, radius=DRAWN[0]))
        maker.json(f"assets/levels/export/beams/anchored-{name}.json", level(wheel, rest, detector))
