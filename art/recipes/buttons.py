"""Round buttons: a paper disc, a coloured disc let in, a white sign."""
from kit import drawing

CORAL, SEA, LEAF, GRAPE, SLATE = "#ff5f55", "#1c7bf0", "#2fbf62", "#9467f7", "#7b8db0"

# file below assets/images/: colour, sign of the kit
BUTTONS = {
    "buttons/add": (LEAF, "add"),
    "buttons/back": (SEA, "back"),
    "buttons/bin": (CORAL, "delete"),
    "buttons/camera_on": (GRAPE, "camera"),
    "buttons/clone": (LEAF, "clone"),
    "buttons/close": (CORAL, "close"),
    "buttons/delete": (CORAL, "delete"),
    "buttons/edit": (GRAPE, "edit"),
    "buttons/flipx": (LEAF, "flip"),
    "buttons/gallery": (LEAF, "gallery"),
    "buttons/help": (LEAF, "help"),
    "buttons/layer_to_back": (LEAF, "behind"),
    "buttons/layer_to_front": (LEAF, "front"),
    "buttons/musicoff": (SLATE, "mute"),
    "buttons/musicon": (GRAPE, "music"),
    "buttons/share": (SEA, "share"),
    "buttons/theme": (GRAPE, "theme"),
    "buttons/theme2": (GRAPE, "night"),
    "buttons/undo": (SEA, "undo"),
    "scene/common/back1": (SEA, "back"),
    "scene/common/confirm": (LEAF, "tick"),
    "scene/common/next": (SEA, "next"),
}


def button(colour, sign):
    return f'<use href="#disc" color="{colour}"/><use href="#s-{sign}" y="-2" color="{colour}"/>'


def recipe(maker):
    for path, (colour, sign) in BUTTONS.items():
        maker.picture(f"assets/images/{path}.png", drawing(button(colour, sign), 152))
    maker.picture("assets/images/buttons/play.png", drawing('<use href="#b-play"/>', 176))
    maker.picture("assets/images/buttons/down.png", drawing('<use href="#down"/>', 108))
