#!/usr/bin/python3
"""Lays out the pictures of the resource folder at the size they are shown, so that odd ones catch the eye.

contact_sheet.py sheet.png                      everything, on the mat
contact_sheet.py sheet.png buttons tabs         only paths that contain one of the words
contact_sheet.py sheet.png --on 304657 --zoom .25 --grey
Large pictures are shown at a quarter; textures are repeated.
"""
import argparse
import json
from pathlib import Path

from PIL import Image, ImageDraw

ROOT = Path(__file__).resolve().parents[2]
WIDTH, GAP, LABEL = 2048, 16, 14
TEXTURES = ("levels/material/", "levels/ground/", "images/textures/")


def shown(file, size, path):
    picture = Image.open(file).convert("RGBA").resize((round(size["width"]), round(size["height"])), Image.LANCZOS)
    if any(folder in path for folder in TEXTURES):
        tiles = Image.new("RGBA", (288, 192))
        for x in range(0, 288, picture.width):
            for y in range(0, 192, picture.height):
                tiles.paste(picture, (x, y))
        return tiles
    if picture.width > 1024 or picture.width * picture.height > 2048 * 1536 / 4:
        return picture.resize((picture.width // 4, picture.height // 4), Image.LANCZOS)
    return picture


def main():
    options = argparse.ArgumentParser(description=__doc__, formatter_class=argparse.RawDescriptionHelpFormatter)
    options.add_argument("sheet")
    options.add_argument("words", nargs="*")
    options.add_argument("--resources", type=Path, default=ROOT / "build/resources")
    options.add_argument("--on", default="3e9dff", help="colour of the ground")
    options.add_argument("--zoom", type=float, default=1)
    options.add_argument("--grey", action="store_true")
    options = options.parse_args()

    table = json.loads((options.resources / "assets/image_info.json").read_text())
    places, x, y, row = [], GAP, GAP, 0
    for path, size in table.items():
        if options.words and not any(word in path for word in options.words):
            continue
        picture = shown(options.resources / path, size, path)
        name = path.rpartition("/")[2]
        width = max(picture.width, 7 * len(name))
        if x + width > WIDTH:
            x, y, row = GAP, y + row + GAP, 0
        places.append((x, y, name, picture))
        x, row = x + width + GAP, max(row, picture.height + LABEL)

    sheet = Image.new("RGBA", (WIDTH, y + row + GAP), f"#{options.on}")
    pen = ImageDraw.Draw(sheet)
    for x, y, name, picture in places:
        sheet.alpha_composite(picture, (x, y))
        pen.text((x, y + picture.height + 1), name, fill="white")
    if options.zoom != 1:
        sheet = sheet.resize((round(sheet.width * options.zoom), round(sheet.height * options.zoom)), Image.LANCZOS)
    sheet.convert("L" if options.grey else "RGB").save(options.sheet)


if __name__ == "__main__":
    main()
