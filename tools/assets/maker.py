"""Collects everything that belongs into the resource folder and makes what has changed.

A recipe (art/recipes/*.py) has a function `recipe(maker)` that names its files with the methods of `Maker` below.
Paths are those of the resource folder: "assets/images/buttons/play.png".
"""
import hashlib
import json
import multiprocessing
import os
import re
import shutil
import subprocess
import time
from pathlib import Path

from PIL import Image

from ogg import fix_serial_number

PICTURES = (".png", ".jpg")
SCALE = re.compile(r'^<svg[^>]* data-scale="([\d.]+)"')


class Job:
    """One or more files made by one function, again only when `key` changes."""

    def __init__(self, paths, key, make, weight):
        self.paths, self.make, self.weight = paths, make, weight
        self.key = hashlib.sha256("\0".join(key).encode()).hexdigest()


class Maker:
    def __init__(self, root, out, kit):
        self.root, self.out, self.kit = Path(root), Path(out), kit
        self.jobs = {}
        self.scales = {}

    # --- what recipes call ---

    def picture(self, path, drawing):
        """A drawing (SVG text, may use the kit) as .png or .jpg.

        What the player can zoom carries data-scale="2" on its <svg>: twice as many pixels as units.
        """
        text = self.kit.complete(drawing)
        scale = SCALE.search(text)
        scale = float(scale[1]) if scale else 1
        self.scales[path] = scale
        self._add([path], ("picture 1", str(scale), text), lambda targets: render(text, targets[0], scale), len(text))

    def text(self, path, text):
        self._add([path], ("text", text), lambda target: target[0].write_text(text), 0)

    def json(self, path, value):
        self.text(path, json.dumps(value, separators=(",", ":"), ensure_ascii=False))

    def copy(self, path, source):
        """A file of this project, or of an installed package, as it is."""
        source = self.root / source
        stat = source.stat()
        key = ("copy", str(source), str(stat.st_size), str(stat.st_mtime_ns))
        self._add([path], key, lambda target: shutil.copyfile(source, target[0]), 0)

    def call(self, paths, function, sources=(), settings="", weight=10**6):
        """Files that `function(targets)` writes, one target a path, in the same order.

        They are made again when one of the source files or the settings text changes. Name the recipe itself and
        the modules that do the work among the sources. The heaviest jobs start first.
        """
        paths = [paths] if isinstance(paths, str) else list(paths)
        texts = [hashlib.sha256((self.root / source).read_bytes()).hexdigest() for source in sources]
        self._add(paths, ("call", settings, *texts), function, weight)

    # --- making ---

    def _add(self, paths, key, make, weight):
        job = Job(paths, key, make, weight)
        for path in paths:
            if path in self.jobs:
                raise ValueError(f"{path} is made twice")
            self.jobs[path] = job

    def run(self, log):
        """Makes what changed, removes what nobody names any more, writes the size table."""
        record_file = self.out.parent / f"{self.out.name}.made"
        record = json.loads(record_file.read_text()) if record_file.exists() else {}
        started = time.monotonic()
        jobs = list(dict.fromkeys(self.jobs.values()))
        due = [job for job in jobs
               if any(record.get(path) != job.key or not (self.out / path).exists() for path in job.paths)]
        for path in record.keys() - self.jobs.keys():
            (self.out / path).unlink(missing_ok=True)
        record = {path: key for path, key in record.items() if path in self.jobs}
        errors = []
        for job, error in self._make_all(due):
            if error:
                errors.append(f"{job.paths[0]}: {error}")
            else:
                record.update({path: job.key for path in job.paths})
        record_file.parent.mkdir(parents=True, exist_ok=True)
        record_file.write_text(json.dumps(record, indent=0, sort_keys=True))
        if due:
            log(f"assets: made {len(due)} of {len(jobs)} in {time.monotonic() - started:.1f} s")
        return errors

    def _make_all(self, due):
        global current
        current = self.out, sorted(due, key=lambda job: -job.weight)
        if not due:
            return
        # Forked workers inherit the jobs, functions and all; only numbers travel.
        with multiprocessing.get_context("fork").Pool(min(os.cpu_count() or 1, len(due))) as pool:
            for index, error in pool.imap_unordered(make_one, range(len(due))):
                yield current[1][index], error

    def image_info(self):
        """Size in content units of every picture in the folder. Skeletons size their own pictures."""
        table = {}
        for path in sorted(self.jobs):
            if path.endswith(PICTURES) and not path.startswith("assets/skel/"):
                with Image.open(self.out / path) as image:
                    scale = self.scales.get(path, 1)
                    table[path] = {"width": image.width / scale, "height": image.height / scale}
                    table[path] = {key: int(value) if value == int(value) else value
                                   for key, value in table[path].items()}
        return table


current = None


def make_one(index):
    out, jobs = current
    job = jobs[index]
    targets = [out / path for path in job.paths]
    # Written beside the target and renamed, so that a running game never reads half a file.
    drafts = [target.with_name(f".{target.stem}.new{target.suffix}") for target in targets]
    try:
        for target in targets:
            target.parent.mkdir(parents=True, exist_ok=True)
        job.make(drafts)
        for draft, target in zip(drafts, targets):
            if draft.suffix == ".ogg":
                fix_serial_number(draft)
            os.replace(draft, target)
        return index, None
    except Exception as error:  # one bad drawing must not hide the others
        for draft in drafts:
            draft.unlink(missing_ok=True)
        return index, f"{type(error).__name__}: {error}"


def render(text, target, scale):
    png = target if target.suffix == ".png" else target.with_suffix(".tmp.png")
    command = ["rsvg-convert", "--zoom", str(scale), "--output", str(png)]
    done = subprocess.run(command, input=text.encode(), capture_output=True)
    if done.returncode or done.stderr:
        raise RuntimeError(done.stderr.decode().strip())
    if png != target:
        with Image.open(png) as image:
            image.convert("RGB").save(target, quality=92, subsampling=0)
        png.unlink()
