"""What is meant for parents: the gate, banners, the letter, the form, and a server that does not answer."""
from kit import drawing

SERVICES = "extlib/pomi_services"
CLOSE = '<use href="#b-close"/>'


def banner(maker, folder, sign, width, height):
    """The banner runs off the right edge of the screen. It is shown at 3/4 of its size."""
    maker.picture(f"{SERVICES}/{folder}/images/banner.png",
                  drawing('<use href="#banner"/>', 640, 192, (-240, -72, 480, 144)))
    maker.picture(f"{SERVICES}/{folder}/images/default.png",
                  drawing(f'<use href="#{sign}"/>', width * 4 // 3, height * 4 // 3, (-width / 2, -height / 2, width, height)))


def form(maker):
    """Paper beneath the two fields, which the game draws with square corners."""
    folder = f"{SERVICES}/local_rate/images"
    paper = '<rect x="-620" y="-440" width="1240" height="880" rx="42" fill="#fffaf0" filter="url(#lift)"/>' \
            '<use href="#grown-up" transform="translate(-530 -350) scale(.9)" color="#245c88"/>' \
            '<rect x="-574" y="-198" width="1148" height="440" rx="20" fill="#fffdf7" filter="url(#cut)"/>' \
            '<rect x="-214" y="272" width="428" height="124" rx="20" fill="#fffdf7" filter="url(#board)"/>'
    maker.picture(f"{folder}/base.png", drawing(paper, 1288, 928))
    maker.picture(f"{folder}/close.png", drawing(CLOSE, 152))


def recipe(maker):
    gate = "assets/images/scene/calculater"
    for name, block, width, height in (("base", "gate-base", 760, 1000), ("button", "gate-key", 208, 176),
                                       ("add", "gate-times", 56, 56), ("equal", "gate-equals", 64, 44),
                                       ("close", "b-close", 152, 152)):
        maker.picture(f"{gate}/{name}.png", drawing(f'<use href="#{block}"/>', width, height))
    banner(maker, "rate", "word-rate", 300, 63)
    banner(maker, "moreapps", "word-more", 252, 87)
    maker.picture(f"{SERVICES}/ad/icon.png", drawing('<use href="#letter"/>', 153))
    maker.picture(f"{SERVICES}/ad/back.png", drawing('<use href="#page-back"/>', 53, 82))
    form(maker)
    maker.picture("assets/images/scene/webview/ui7-icon-1-1.png", drawing('<use href="#cloud-asleep"/>', 136, 100))
