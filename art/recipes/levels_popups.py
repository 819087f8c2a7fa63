"""Popups of the game by levels: the pause, and the sheet with its numbers."""
from kit import drawing

COMMON = "assets/images/scene/common"
PAUSE = "assets/psd/play_pause/images"


def button(colour, sign):
    return drawing(f'<use href="#disc" color="{colour}"/><use href="#s-{sign}" y="-2" color="{colour}"/>', 152)


def recipe(maker):
    paper = '<rect x="-800" y="-540" width="1600" height="1080" fill="#fffaf0"/>' \
            '<rect x="-776" y="-516" width="1552" height="1032" rx="24" fill="none" stroke="#efcb98" stroke-width="8"/>'
    maker.picture(f"{COMMON}/choose-paper.jpg", drawing(paper, 1600, 1080))
    plate = '<rect x="-104" y="-104" width="208" height="200" rx="42" fill="#1c7bf0" filter="url(#cut)"/>'
    maker.picture(f"{COMMON}/choose-number-bar.png", drawing(plate, 232, 232))
    for name, colour, radius in (("choose-dian1", "#1c7bf0", 16), ("choose-dian2", "#b9d6ec", 12)):
        maker.picture(f"{COMMON}/{name}.png", drawing(f'<circle r="{radius}" fill="{colour}"/>', 40))

    sheet = '<rect x="-520" y="-180" width="1040" height="360" rx="42" fill="#fffaf0" filter="url(#lift)"/>'
    maker.picture(f"{PAUSE}/base.png", drawing(sheet, 1088, 408))
    for name, colour, sign in (("close", "#ff5f55", "close"), ("select", "#9467f7", "gallery"), ("replay", "#1c7bf0", "undo"),
                               ("play", "#2fbf62", "play"), ("home", "#1c7bf0", "back"), ("back", "#1c7bf0", "back")):
        maker.picture(f"{PAUSE}/{name}.png", button(colour, sign))
