"""Makes all sounds: build.py [FAMILY...]   Each family is a module here with a function make(clips)."""
import importlib
import os
import subprocess
import sys
import zlib
from concurrent.futures import ProcessPoolExecutor

import numpy as np

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
from loudness import set_loudness  # noqa: E402
from synth import RATE  # noqa: E402

FAMILIES = ('shots', 'handling', 'steps', 'impacts', 'bomb', 'interface', 'cases', 'announcements', 'ambience', 'music', 'theme')
FOLDER = os.path.join(os.path.dirname(os.path.abspath(__file__)), '..', '..', 'assets', 'sounds')


class Clips:
    """Collects what the families want to make. A clip with variants gets _1, _2 … behind its name."""

    def __init__(self):
        self.wanted = []

    def add(self, name, make_sound, *arguments, variants=1, loudness):
        for variant in range(variants):
            self.wanted.append((f'{name}_{variant + 1}' if variants > 1 else name, make_sound, arguments, loudness))


def collect(families=FAMILIES):
    clips = Clips()
    for family in families:
        importlib.import_module(family).make(clips)
    return clips.wanted


def synthesize(name, make_sound, arguments, loudness):
    """The same name always gives the same sound."""
    rng = np.random.default_rng(zlib.crc32(name.encode()))
    return set_loudness(make_sound(*arguments, rng) if takes_rng_last(make_sound) else make_sound(rng, *arguments), loudness)


def takes_rng_last(make_sound):
    names = make_sound.__code__.co_varnames[:make_sound.__code__.co_argcount]
    return names[0] != 'rng'


def write(name, sound):
    """One channel, or two in rows: left and right."""
    path = os.path.join(FOLDER, f'{name}.ogg')
    os.makedirs(os.path.dirname(path), exist_ok=True)
    # No date in the file: the same sound gives the same bytes.
    subprocess.run(
        ['ffmpeg', '-v', 'error', '-y', '-f', 's16le', '-ar', str(RATE), '-ac', str(sound.ndim), '-i', '-', '-c:a', 'libvorbis', '-q:a', '4' if sound.ndim == 1 else '2',
         '-map_metadata', '-1', '-fflags', '+bitexact', '-flags:a', '+bitexact', path],
        input=(np.clip(sound.T, -1, 1) * 32767).astype('<i2').tobytes(), check=True)


def make(entry):
    write(entry[0], synthesize(*entry))


def main():
    families = sys.argv[1:] or FAMILIES
    wanted = collect(families)
    with ProcessPoolExecutor(3) as pool:
        list(pool.map(make, wanted))
    print(f'wrote {len(wanted)} clips to assets/sounds')


if __name__ == '__main__':
    main()
