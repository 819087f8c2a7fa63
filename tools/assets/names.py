"""Finds the resource files that the game names: in art/required.txt, its code, layouts, levels, tables and machines."""
import json
import re

NAMED_IN_CODE = re.compile(r'"((?:assets|extlib)/[\w./-]+\.\w+|/[\w-]+/[\w./-]+\.(?:png|jpg))"')
NAMED_IN_TABLES = re.compile(r'"(assets/[\w./-]+\.\w+)"')
LEVEL_OF_PART = re.compile(r'"level": "([\w/-]+)"')
OTHER_GAMES = "scripts", "levels"  # rooms whose pictures come with the games that use them
COMMENT = re.compile(r"//[^\"\n]*(?=\n)|^\s*//.*$", re.M)


def named_files(root, resources, made):
    """Pairs of a path and the file that names it. `made` holds the paths of what lies in the resource folder."""
    required = root / "art/required.txt"
    for line in required.read_text().splitlines():
        if name := line.split("#")[0].strip():
            yield name, required
    for file in sorted((root / "src").rglob("*")):
        if file.suffix in (".cpp", ".h") and file.relative_to(root / "src").parts[0] not in OTHER_GAMES:
            for name in NAMED_IN_CODE.findall(COMMENT.sub("", file.read_text())):
                yield ("assets/images" + name if name.startswith("/") else name), file
    for path in made:
        file = resources / path
        if path.endswith("/layout.json"):
            yield from ((name, file) for name in layer_images(json.loads(file.read_text())["layout"], path))
        elif path.startswith("assets/levels/export/"):
            for name in re.findall(r'"res://vantor/([^"]+)"', file.read_text()):
                if not re.search("(^|/)_?tags", name):
                    yield f"assets/levels/godot/{name}", file
        elif path.startswith(("assets/parts/", "assets/course/", "assets/launchers/")) and path.endswith(".json"):
            text = file.read_text()
            yield from ((name, file) for name in sorted(set(NAMED_IN_TABLES.findall(text))))
            levels = sorted(set(LEVEL_OF_PART.findall(text)))
            yield from ((f"assets/levels/export/{level}.json", file) for level in levels)


def layer_images(layers, layout):
    for layer in layers:
        settings = dict(piece.split("=", 1) for piece in layer.get("name", "").split(";") if "=" in piece)
        if settings.get("load") == "0":
            continue
        if layer.get("isGroup"):
            yield from layer_images(layer.get("children", []), layout)
        elif not settings.keys() & {"rect", "placeholder", "ref"}:
            yield layout.replace("layout.json", f"images/{layer['type']}.{settings.get('ext', 'png')}")
