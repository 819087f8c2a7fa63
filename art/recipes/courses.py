"""The ready-made machines: see art/courses/machine.py. Which screen shows them stands in assets/course/course_info.json."""
import sys
from pathlib import Path

sys.path.append(str(Path(__file__).resolve().parents[1] / "courses"))

from lessons import LESSONS  # noqa: E402


def recipe(maker):
    for name, describe in LESSONS.items():
        maker.json(f"assets/course/{name}/data.json", describe().creation())
