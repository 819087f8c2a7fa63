#!/usr/bin/python3
"""Lays out the pictures of the resource folder at the size they are shown, so that odd ones catch the eye.

contact_sheet.py sheet.png                      everything, on the mat
contact_sheet.py sheet.png buttons tabs         only paths that contain one of the words
contact_sheet.py sheet.png --on 304657 --zoom .25 --grey
Large pictures are shown at a quarter; textures are repeated. Characters stand at the end, at rest and of one height.
"""
import argparse
import json
import math
from pathlib import Path

from PIL import Image, ImageDraw

ROOT = Path(__file__).resolve().parents[2]
WIDTH, GAP, LABEL = 2048, 16, 14
TALL = 200  # of a character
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


def character(folder):
    """All pieces of a skeleton in their places. Ours have no turned or scaled bones at rest."""
    skeleton = json.loads((folder / "export/skeleton.json").read_text())
    bones, pieces = {}, []
    for bone in skeleton["bones"]:
        x, y = bones.get(bone.get("parent"), (0, 0))
        bones[bone["name"]] = x + bone.get("x", 0), y - bone.get("y", 0)
    for slot in skeleton["slots"]:
        if not slot.get("color", "").endswith("00"):
            x, y = bones[slot["bone"]]
            region = skeleton["skins"][0]["attachments"][slot["name"]][slot["attachment"]]
            width, height = region["width"], region["height"]
            left, top = x + region["x"] - width / 2, y - region["y"] - height / 2
            pieces.append((slot["attachment"], left, top, width, height))
    left, top = min(piece[1] for piece in pieces), min(piece[2] for piece in pieces)
    zoom = TALL / (max(y + height for _, _, y, _, height in pieces) - top)
    whole = Image.new("RGBA", (math.ceil(zoom * (max(x + width for _, x, _, width, _ in pieces) - left)), TALL))
    for name, x, y, width, height in pieces:
        piece = Image.open(folder / f"images/{name}.png").convert("RGBA")
        piece = piece.resize((max(1, round(width * zoom)), max(1, round(height * zoom))), Image.LANCZOS)
        layer = Image.new("RGBA", whole.size)
        layer.paste(piece, (round((x - left) * zoom), round((y - top) * zoom)))
        whole.alpha_composite(layer)
    return whole


def pictures(resources, words):
    """Name and picture of whatever has one of the words in its path."""
    def wanted(path):
        return not words or any(word in path for word in words)

    for path, size in json.loads((resources / "assets/image_info.json").read_text()).items():
        if wanted(path):
            yield path.rpartition("/")[2], shown(resources / path, size, path)
    for skeleton in sorted((resources / "assets/skel").glob("*/*")):
        if wanted(str(skeleton.relative_to(resources))):
            yield skeleton.name, character(skeleton)


def main():
    options = argparse.ArgumentParser(description=__doc__, formatter_class=argparse.RawDescriptionHelpFormatter)
    options.add_argument("sheet")
    options.add_argument("words", nargs="*")
    options.add_argument("--resources", type=Path, default=ROOT / "build/resources")
    options.add_argument("--on", default="3e9dff", help="colour of the ground")
    options.add_argument("--zoom", type=float, default=1)
    options.add_argument("--grey", action="store_true")
    options = options.parse_args()

    places, x, y, row = [], GAP, GAP, 0
    for name, picture in pictures(options.resources, options.words):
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
