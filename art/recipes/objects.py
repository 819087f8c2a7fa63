"""Picture objects: balls, wheels and fruit that bring their own material."""
from kit import drawing

FOLDER = "assets/images/scene/work_bench/components/large"
ROUND = "apple orange wheel1 wheel2 basketball football golfball snork bowlingball".split()


def recipe(maker):
    for name in ROUND:
        maker.picture(f"{FOLDER}/{name}.png", drawing(f'<use href="#o-{name}"/>', 128, scale=2))
    maker.picture(f"{FOLDER}/pin.png", drawing('<use href="#o-pin"/>', 72, 176, scale=2), outlined=True)
