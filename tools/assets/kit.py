"""The kit of building blocks (art/kit.svg), and drawings that use it.

A drawing names blocks with <use href="#name"/> or url(#name). `complete` puts exactly those blocks, and what they
name in turn, in front of it: so it renders fast, and changing one block redraws only the pictures that show it.
"""
import re
from xml.etree import ElementTree

SVG = "http://www.w3.org/2000/svg"
XINCLUDE = re.compile(r"<xi:include[^>]*/>\s*|\s*xmlns:xi=\"[^\"]*\"")
NAME = re.compile(r"\sid=\"([\w-]+)\"")
REFERENCE = re.compile(r"(?:href=\"|url\()#([\w-]+)")

ElementTree.register_namespace("", SVG)


class Kit:
    def __init__(self, *files):
        self.blocks = {}
        for file in files:
            for definitions in ElementTree.parse(file).getroot():
                for element in definitions:
                    if element.tail:
                        element.tail = None
                    self.add(element.get("id"), ElementTree.tostring(element, "unicode"))

    def add(self, name, text):
        if name in self.blocks:
            raise ValueError(f"the kit has two blocks named {name}")
        self.blocks[name] = text.replace(f' xmlns="{SVG}"', "")

    def complete(self, drawing):
        """The drawing with the blocks that it needs; a block that exists nowhere is an error."""
        drawing = XINCLUDE.sub("", drawing)
        own = set(NAME.findall(drawing))
        needed, waiting = {}, REFERENCE.findall(drawing)
        while waiting:
            name = waiting.pop()
            if name in own or name in needed:
                continue
            if name not in self.blocks:
                raise ValueError(f"no block is named {name}")
            needed[name] = self.blocks[name]
            own.update(NAME.findall(needed[name]))
            waiting += REFERENCE.findall(needed[name])
        start = drawing.index(">", drawing.index("<svg")) + 1
        blocks = "".join(needed[name] for name in sorted(needed))
        return f"{drawing[:start]}<defs>{blocks}</defs>{drawing[start:]}"


def repeated(figures, width, height=None):
    """The figures and their copies around, so that what leaves at one edge comes in at the other.

    Without a height the picture is only repeated sideways.
    """
    rows = (-height, 0, height) if height else (0,)
    copies = "".join(f'<use href="#figures" x="{x}" y="{y}"/>' for x in (-width, 0, width) for y in rows if x or y)
    return f'<g id="figures">{figures}</g>{copies}'


def drawing(body, width, height=None, view=None, scale=1):
    """A drawing whose middle is 0, 0, as all pictures of the game have it (or with a view box of its own)."""
    height = height or width
    view = view or (-width / 2, -height / 2, width, height)
    box = " ".join(f"{value:g}" for value in view)
    zoomed = f' data-scale="{scale}"' if scale != 1 else ""
    return f'<svg xmlns="{SVG}"{zoomed} width="{width:g}" height="{height:g}" viewBox="{box}">{body}</svg>'
