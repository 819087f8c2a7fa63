"""Level files of stickers and skins: how heavy their pictures are. Marbles pass them."""
import sys
from pathlib import Path

from kit import drawing

sys.path.append(str(Path(__file__).resolve().parent))

from levels import body, box, level, sprite  # noqa: E402


def recipe(maker):
    paper = body("dynamic", density=0.05, is_sensor=True, mask=0, **box(96, 96))
    maker.json("assets/levels/export/skins/eye.json", level(
        sprite("view", 96, 96, res_path="res://vantor/connectors/eye.png", physic_properties=paper)))
    maker.picture("assets/levels/godot/connectors/eye.png", drawing('<use href="#st-googly"/>', 96, 96, scale=2))
    maker.json("assets/levels/export/skins/sticker.json", level(sprite("view", 96, 96, physic_properties=paper)))
