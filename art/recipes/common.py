"""The window's icon, the font of numbers, the digits of the count-down, and the hidden tab strip of the courses."""
from kit import drawing

# The digits of the count-down look up to the marbles: their line, colour, the middle between the eyes, what fills their
# small holes, and how far they stand aside.
COUNT = {
    "1": ("M-11-13 3-23V24", "#0c7d46", (8, -126), "", 22),
    "2": ("M-14-11A14 14 0 1 1 10-1L-14 23H15", "#0c4bb0", (0, -146), "", 0),
    "3": ("M-13-17A13.5 12 0 1 1-2-2H0A14.5 13 0 1 1-15 14", "#5b2fc0", (2, -146),
          '<circle cx="-2" cy="-78" r="24"/><ellipse cx="-10" cy="68" rx="34" ry="22"/>', 0),
}


def counting(way, colour, eyes, holes, aside):
    room = '<rect x="-236" y="-236" width="472" height="472" fill="#fff" fill-opacity="0"/>'  # filters don't count strokes

    def line(width, stroke):
        return f'<path d="{way}" transform="scale(6)" fill="none" stroke="{stroke}" stroke-width="{width}" ' \
               'stroke-linecap="round" stroke-linejoin="round"/>'

    def dots(dx, dy, radius, fill):
        return "".join(f'<circle cx="{eyes[0] + side + dx}" cy="{eyes[1] + dy}" r="{radius}" fill="{fill}"/>'
                       for side in (-28, 28))

    return f'<g transform="translate({aside} 0)">' \
           f'<g filter="url(#lift)">{room}{line(22.67, "#fffdf7")}<g fill="#fffdf7">{holes}</g></g>' \
           f'<g filter="url(#inlay)">{room}{line(15, colour)}</g>' \
           f'<g filter="url(#cut)">{dots(0, 0, 30, "#fff")}</g>' \
           f'{dots(-5, -8, 16.5, "#25315f")}{dots(-11, -14, 6, "#fff")}{dots(1, -1, 2.5, "#fff")}</g>'


def recipe(maker):
    icon = '<rect x="-256" y="-256" width="512" height="512" rx="112" fill="#3e9dff"/><circle r="204" fill="#66b6ff"/>' \
           '<use href="#pomi-hungry" transform="translate(0 -6) scale(1.3)"/>'
    maker.picture("Icon.png", drawing(icon, 1024, view=(-256, -256, 512, 512)))

    # Rounded and bold, for numbers on courses, plates and scales. The family is "Dosis", extra bold.
    maker.copy("assets/fonts/level.otf", "/usr/share/fonts/opentype/dosis/Dosis-ExtraBold.otf")

    for digit, figure in COUNT.items():
        maker.picture(f"assets/images/scene/common/{digit}.png", drawing(counting(*figure), 480))

    maker.picture("assets/images/scene/loading/loading_car.png",
                  drawing('<use href="#tab-5" transform="scale(2.4)"/>', 264, 200))

    strip = "assets/images/scene/select/tabs/images"
    maker.picture(f"{strip}/paper-1.png", drawing('<rect x="-76" y="-70" width="152" height="136" rx="34" fill="#fffaf0" '
                                                  'filter="url(#cut)"/>', 168, 152))
    for number in range(1, 6):
        maker.picture(f"{strip}/icon-{number}.png", drawing(f'<use href="#tab-{number}"/>', 120))
