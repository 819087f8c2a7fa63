"""The machines of other children: tabs, cards, and what sits on a card's corners."""
from kit import drawing
from math import cos, pi, sin

SCENE = "assets/images/scene"
LINES = 48  # between two lines of the mat


def card(width, height, corner, edge, foot):
    """Paper around a mat, whose dark foot holds the pale number of hearts."""
    left, top, bottom = -width / 2 + edge, -height / 2 - 6 + edge, height / 2 - 6 - edge
    right, line = -left, bottom - foot
    across = "".join(f"M{x} {top}V{line}" for x in range(-960, 960, LINES) if left + 6 < x < right - 6)
    down = "".join(f"M{left} {y}H{right}" for y in range(-960, 960, LINES) if top + 6 < y < line - 6)
    paper = f'<rect x="{-width / 2}" y="{-height / 2 - 6}" width="{width}" height="{height}" rx="{corner}" ' \
            'fill="#fffdf7" filter="url(#lift)"/>'
    mat = f'<path d="M{left} {line + 6}V{top + 24}a24 24 0 0 1 24-24H{right - 24}a24 24 0 0 1 24 24V{line + 6}Z" ' \
          f'fill="#a6d4ff"/><path d="{across}{down}" stroke="#c4e3ff" stroke-width="2.5"/>'
    dark = f'<path d="M{left} {line}H{right}V{bottom - 24}a24 24 0 0 1-24 24H{left + 24}a24 24 0 0 1-24-24Z" ' \
           f'fill="#2b63b5"/><path d="M{left} {line}H{right}V{line + 5}H{left}Z" fill="#fff" fill-opacity=".35"/>'
    return drawing(paper + mat + dark, width + 40, height + 44)


def tab(sign, is_chosen):
    """The chosen one is larger, on white paper, and its tip points at the cards."""
    if not is_chosen:
        paper, size = '<rect x="-80" y="-60" width="160" height="120" rx="34" fill="#d3eaff" filter="url(#cut)"/>', .94
    else:
        paper, size = '<path d="M-58-70H58A34 34 0 0 1 92-36V36A34 34 0 0 1 58 70H20L0 88-20 70H-58A34 34 0 0 1-92 36V-36' \
                      'A34 34 0 0 1-58-70Z" fill="#fffdf7" stroke="#fffdf7" stroke-width="4" stroke-linejoin="round" ' \
                      'filter="url(#board)"/>', 1.16
    return drawing(f'{paper}<use href="#{sign}" transform="translate(0 -2) scale({size})"/>', 208, 216)


def waiting():
    """A marble runs around a ring, in twelve frames."""
    def frame(i):
        angle = pi * i / 6
        place = f"translate({18.5 * sin(angle):.1f} {-18.5 * cos(angle):.1f}) rotate({30 * i}) scale(.2)"
        return f'<g transform="translate({32 + 64 * i} 32)"><circle r="18.5" fill="none" stroke="#fffdf7" stroke-width="19"/>' \
               f'<circle r="18.5" fill="none" stroke="#d99d5a" stroke-width="10"/><g transform="{place}">' \
               '<use href="#m-coral"/></g></g>'
    return drawing("".join(frame(i) for i in range(12)), 768, 64, (0, 0, 768, 64))


def big_button(colour, sign, left=0):
    return drawing(f'<use href="#big-disc" color="{colour}"/><use href="#{sign}" transform="translate({left} -2) '
                   f'scale(2.1)" color="{colour}"/>', 368)


def recipe(maker):
    def picture(name, text):
        maker.picture(f"{SCENE}/{name}.png", text)

    picture("webview/top-bg", drawing('<use href="#top-band"/>', 2048, 500, (0, 0, 2048, 500)))
    for number, sign in enumerate(("i-new", "i-got", "i-best", "i-mine"), 2):
        picture(f"webview/ui7-icon-{number}-1", tab(sign, False))
        picture(f"webview/ui7-icon-{number}-2", tab(sign, True))
    picture("webview/back", drawing('<use href="#b-back"/>', 152))
    picture("webview/ui7-kuang-2-1", card(516, 496, 42, 20, 56))
    picture("webview/ui5-kuang", card(960, 924, 56, 34, 76))
    picture("webview/ui7-icon-3-3", big_button("#2fbf62", "s-get"))
    picture("webview/ui7-icon-5-3", big_button("#1c7bf0", "s-share", -4))
    picture("webview/ui7-icon-6-1", drawing('<use href="#like-small"/>', 56, 52))
    picture("webview/ui7-dian-1", drawing('<use href="#mark-done"/>', 148))
    picture("webview/loading-sprite", waiting())
    picture("common/like", drawing('<use href="#like"/>', 132))
    movie = '<use href="#disc" color="#9467f7"/><use href="#s-movie" y="-2" color="#9467f7" transform="scale(1.12)"/>'
    picture("common/movie", drawing(f'<g transform="scale(2.3)">{movie}</g>', 368))  # shown at 35 %
