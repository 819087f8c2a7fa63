"""Stickers of the part picker."""
from kit import drawing

FOLDER = "assets/images/scene/work_bench/skins/large"
WIDE, TALL = (144, 96), (144, 144)
SIZES = {
    "eye-1": (96, 96), "eye-2": (96, 96), "eye-3": (112, 116), "eye-4": (96, 96), "eye-5": (120, 88), "eye-6": (96, 96),
    "eye-7": (96, 96), "eye-8": (180, 96), "eye-10": (176, 88), "eye-11": (96, 96),
    "mouth": WIDE, "crown-eye": (152, 160), "crown-mouth": (128, 156), "mons-mouth1": WIDE, "mons-mouth2": (128, 104),
    "mouth-bear": (128, 96), "mouth-bird": (112, 92), "mouth-cat": (120, 80), "mouth-monster": WIDE, "mouth-pig": (112, 88),
}


def recipe(maker):
    for name, size in SIZES.items():
        maker.picture(f"{FOLDER}/{name}.png", drawing(f'<use href="#st-{name}"/>', *size, scale=2))
