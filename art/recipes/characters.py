"""The creatures that move: each a skeleton with the pictures of its parts. See art/characters/rig.py."""
import sys
from pathlib import Path

sys.path.append(str(Path(__file__).resolve().parents[1] / "characters"))

from birds import desert_bird, violet_bird, winter_bird  # noqa: E402
from dangers import fizz, snap  # noqa: E402
from eaters import box, cousin, pomi  # noqa: E402
from help import help_film  # noqa: E402

CHARACTERS = [pomi, cousin, box, snap, fizz, help_film, lambda: help_film(on_phone=True), violet_bird, winter_bird,
              desert_bird]


def recipe(maker):
    for describe in CHARACTERS:
        rig = describe()
        maker.json(f"{rig.folder}/export/skeleton.json", rig.skeleton())
        for name, picture in rig.pictures.items():
            maker.picture(f"{rig.folder}/images/{name}.png", picture)
