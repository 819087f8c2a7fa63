"""Picture objects: balls, wheels and fruit that bring their own material."""
from kit import drawing

FOLDER = "assets/images/scene/work_bench/components/large"
ROUND = "apple orange wheel1 wheel2 basketball football golfball snork bowlingball".split()


# They come out of the picker at a quarter of their size or so, and can grow up to it.
LARGEST = 4


def thing(name, width, height):
    return drawing(f'<use href="#o-{name}"/>', width * LARGEST, height * LARGEST,
                   (-width / 2, -height / 2, width, height))


def recipe(maker):
    for name in ROUND:
        maker.picture(f"{FOLDER}/{name}.png", thing(name, 128, 128))
    maker.picture(f"{FOLDER}/pin.png", thing("pin", 72, 176))
