"""Gears that bring their own axle: a picture and a level file of the same shape. The catalogue colours them."""
import sys
from math import cos, radians, sin
from pathlib import Path

from kit import drawing

sys.path.append(str(Path(__file__).resolve().parent))

from levels import body, level, sprite  # noqa: E402

PICTURES = "assets/levels/godot/gears"
TEETH, TIP, ROOT = 12, 126, 102  # radii
TIP_ANGLE, ROOT_ANGLE = 4.5, 9  # half of a tooth, in degrees
HOLES, HOLE_AT, HOLE = 4, 58, 24


def around(radius, degrees):
    return round(radius * cos(radians(degrees)), 2), round(radius * sin(radians(degrees)), 2)


def tooth(number):
    middle = 360 / TEETH * number
    return [around(ROOT, middle - ROOT_ANGLE), around(TIP, middle - TIP_ANGLE), around(TIP, middle + TIP_ANGLE),
            around(ROOT, middle + ROOT_ANGLE)]


def picture(holes):
    # White, with a grey line that the colour darkens.
    corners = " ".join(f"{x:g},{y:g}" for number in range(TEETH) for x, y in tooth(number))
    path = f"M{corners}Z"
    for number in range(holes):
        x, y = around(HOLE_AT, 45 + 360 / holes * number)
        path += f"M{x - HOLE:g},{y:g}a{HOLE},{HOLE} 0 1 0 {2 * HOLE},0a{HOLE},{HOLE} 0 1 0 {-2 * HOLE},0Z"
    gear = f'<path d="{path}" fill="#fff" fill-rule="evenodd" stroke="#888" stroke-width="4" stroke-linejoin="round"/>'
    return drawing(gear, 256, scale=2)


def gear_body():
    description = body("dynamic", radius=ROOT + 1)
    disc = description["fixtures"][0]
    teeth = {key: value for key, value in disc.items() if key != "radius"}
    teeth["vertices"] = [value for number in range(TEETH) for point in tooth(number) for value in point]
    teeth["indices"] = [4 * number + corner for number in range(TEETH) for corner in (0, 1, 2, 0, 2, 3)]
    return {**description, "fixtures": [disc, teeth]}


def recipe(maker):
    axle = sprite("anchor", 44, 44, res_path="res://vantor/connectors/pin-view.png",
                  physic_properties=body("static", is_sensor=True, mask=0, radius=8))
    empty = {"type": "group", "name": "holes", "children": []}
    maker.picture(f"{PICTURES}/gear.png", picture(0))
    maker.picture(f"{PICTURES}/gear-with-hole.png", picture(HOLES))
    # The driven one has a level of its own: saved parts find their row, and with it their colour, by script and level.
    for name, figure, rest in (("gear", "gear", axle), ("driven-gear", "gear", axle),
                               ("gear-with-hole", "gear-with-hole", empty)):
        wheel = sprite("body", res_path=f"res://vantor/gears/{figure}.png", physic_properties=gear_body())
        detector = sprite("detector", physic_properties=body("dynamic", is_sensor=True, radius=TIP))
        maker.json(f"assets/levels/export/beams/anchored-{name}.json", level(wheel, rest, detector))
