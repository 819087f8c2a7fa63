"""The window's icon, the font of numbers, the digits of the count-down, and the hidden tab strip of the courses."""
from kit import drawing


def recipe(maker):
    icon = '<rect x="-256" y="-256" width="512" height="512" rx="112" fill="#3e9dff"/><circle r="204" fill="#66b6ff"/>' \
           '<use href="#pomi-hungry" transform="translate(0 -6) scale(1.3)"/>'
    maker.picture("Icon.png", drawing(icon, 1024, view=(-256, -256, 512, 512)))

    # Rounded and bold, for numbers on courses, plates and scales. The family is "Dosis", extra bold.
    maker.copy("assets/fonts/level.otf", "/usr/share/fonts/opentype/dosis/Dosis-ExtraBold.otf")

    for digit, colour in (("1", "#ff5f55"), ("2", "#ffbe1f"), ("3", "#2fbf62")):
        line = f'<use href="#digit-{digit}" transform="scale(5)" fill="none" stroke-linecap="round" stroke-linejoin="round" '
        room = '<rect x="-160" y="-210" width="320" height="420" fill="none"/>'  # filters don't count strokes
        body = f'<g filter="url(#lift)">{room}{line}stroke="#fffdf7" stroke-width="24"/></g>{line}stroke="{colour}" stroke-width="14"/>'
        maker.picture(f"assets/images/scene/common/{digit}.png", drawing(body, 320, 440))

    maker.picture("assets/images/scene/loading/loading_car.png",
                  drawing('<use href="#tab-5" transform="scale(2.4)"/>', 264, 200))

    strip = "assets/images/scene/select/tabs/images"
    maker.picture(f"{strip}/paper-1.png", drawing('<rect x="-76" y="-70" width="152" height="136" rx="34" fill="#fffaf0" '
                                                  'filter="url(#cut)"/>', 168, 152))
    for number in range(1, 6):
        maker.picture(f"{strip}/icon-{number}.png", drawing(f'<use href="#tab-{number}"/>', 120))
