"""Switches, teleporters, bones and notes: their pictures, and the level files that tell where their pieces lie."""
import sys
from pathlib import Path

from kit import drawing

sys.path.append(str(Path(__file__).resolve().parent))

from levels import body, box, level, sprite  # noqa: E402

PICTURES = "assets/levels/godot/connectors"
LEVELS = "assets/levels/export/connectors"
NOTES = "cdefgab12345"

SWITCHES = ("switch-off", "switch-on", "switch-on2", "switch-on3", "switch-on4")


def piece(name, picture, size, x=0, y=0, **more):
    return sprite(name, size, size, x=x, y=y, res_path=f"res://vantor/connectors/{picture}.png", **more)


def head(name, picture, size, x, y=0):
    """It touches nothing: it rides on the part that it is fixed to."""
    return piece(name, picture, size, x, y,
                 physic_properties=body("dynamic", density=0.1, is_sensor=True, mask=0, radius=8))


def feeler(name, picture, size, x, y=0):
    """It feels what touches it, and lets it pass."""
    return piece(name, picture, size, x, y,
                 physic_properties=body("dynamic", density=0.1, is_sensor=True, radius=size * 0.46))


def recipe(maker):
    for name in SWITCHES:
        maker.picture(f"{PICTURES}/{name}.png", drawing(f'<use href="#{name}"/>', 96, 96, scale=2))
    for name in ("motor-wired", "motor-both"):
        maker.picture(f"{PICTURES}/{name}.png", drawing(f'<use href="#{name}"/>', 72, 72, scale=2))

    def switch(name, motor, *feelers):
        y = 48 if len(feelers) == 1 else 0  # a wire that rises is better seen in a small cell
        maker.json(f"{LEVELS}/{name}.json", level(piece("body", motor, 108, -128, y), head("view", motor, 72, -128, y),
                                                  *feelers))

    switch("switch", "motor-wired", feeler("b", "switch-off", 96, 128, -48))
    switch("switch-reversing", "motor-both", feeler("b", "switch-on2", 96, 128, -48))
    switch("switch-two-way", "motor-both", feeler("b", "switch-on2", 96, 128, -80),
           feeler("c", "switch-on4", 96, 128, 80))

    for name in ("tele-in", "tele-out", "tele2-in", "tele2-out"):
        maker.picture(f"{PICTURES}/{name}.png", drawing(f'<use href="#{name}"/>', 128, 128, scale=2))
    maker.json(f"{LEVELS}/teleporter.json", level(
        piece("body", "tele-in", 128, -144, 56), feeler("view", "tele-in", 128, -144, 56),
        head("b", "tele-out", 128, 144, -56)))
    maker.json(f"{LEVELS}/teleporter-two-ways.json", level(
        piece("body", "tele2-out", 128, 160), head("view", "tele2-out", 128, 160),
        feeler("b", "tele2-in", 128, -160, -96), feeler("c", "tele2-in", 128, -160, 96)))

    # Bones: the game puts the ends where the bar is round.
    bones = {"1": "pin pin", "2": "arm pin", "3": "arm arm", "4": "arm", "5": "pin", "motor": "motor"}
    for name, ends in bones.items():
        heads = [head(letter, f"{end}-view", 72 if end == "motor" else 44, x)
                 for letter, end, x in zip("ab", ends.split(), (-80, 80))]
        maker.json(f"{LEVELS}/bone-{name}.json",
                   level(sprite("body", 256, 80, physic_properties=body("dynamic", **box(256, 80))), *heads))

    for note in NOTES:
        maker.picture(f"{PICTURES}/note-{note}.png", drawing(f'<use href="#note-{note}"/>', 96, 96, scale=2))
        block = {"type": "physic_group", "name": "body", "x": 0, "y": 0, "xScale": 1, "yScale": 1,
                 "physic_properties": body("dynamic", **box(93, 93)), "children": [piece("block", f"note-{note}", 96)]}
        anchor = sprite("anchor", 16, 16, visible=False,
                        physic_properties=body("dynamic", density=0.1, is_sensor=True, mask=0, **box(16, 16)))
        maker.json(f"{LEVELS}/note-{note}.json",
                   level(block, anchor, sprite("placeholder", 40, 40, visible=False)))
