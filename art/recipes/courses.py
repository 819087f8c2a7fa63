"""The ready-made machines: see art/courses/machine.py. Where each is shown stands in assets/course/course_info.json.

One that was built in the game, and lies in assets/course, takes the place of the described one of its name.
"""
import sys
from pathlib import Path

sys.path.append(str(Path(__file__).resolve().parents[1] / "courses"))

from home import HOME  # noqa: E402
from launchers import LAUNCHERS  # noqa: E402
from lessons import LESSONS  # noqa: E402
from toys import TOYS  # noqa: E402


def recipe(maker):
    for name, describe in {**LESSONS, **HOME, **TOYS}.items():
        if not (maker.root / "assets/course" / name).exists():
            maker.json(f"assets/course/{name}/data.json", describe().creation())
    for name, describe in LAUNCHERS.items():
        maker.json(f"assets/launchers/{name}.json", describe().creation())
