"""Every sound and every piece of music, from the recipes and scores in art/sound."""
import sys
from functools import partial
from pathlib import Path

SOUND = Path(__file__).resolve().parents[1] / "sound"
sys.path.append(str(SOUND))

import effects  # noqa: E402
import music  # noqa: E402

WORKSHOP = [f"art/sound/{name}.py" for name in ("studio", "score", "music")]


def recipe(maker):
    for name in effects.EFFECTS:
        maker.call(f"assets/audios/{name}.ogg", partial(make_effect, name), [*WORKSHOP, "art/sound/effects.py"])
    for score in sorted(SOUND.rglob("*.score")):
        name = score.relative_to(SOUND).with_suffix("")
        # Music takes longest, so it has to begin first.
        maker.call(f"assets/audios/{name}.ogg", partial(make_music, score),
                   [*WORKSHOP, score.relative_to(maker.root)], weight=10**8)


def make_effect(name, targets):
    effects.write(name, targets[0])


def make_music(score, targets):
    music.write(score, targets[0])
