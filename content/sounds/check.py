"""Are the sounds fit to play? See content/check."""
import functools
import glob
import importlib
import os
import shutil
import struct
import subprocess
import sys

import numpy as np

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
FOLDERS = ['sounds']
RATE = 48000

# Sounds that nobody may take for each other, and how far apart they must be.
NEIGHBOURS = [
    ('weapons/G22/shot_1', 'weapons/AWM/shot_1'), ('weapons/P90/shot_1', 'weapons/AKR/shot_1'), ('weapons/M4/shot_1', 'weapons/SM1014/shot_1'),
    ('steps/wood_1', 'steps/metal_1'), ('steps/stone_1', 'steps/earth_1'), ('steps/stone_1', 'steps/wood_1'),
    ('impacts/concrete_1', 'impacts/metal_1'), ('impacts/wood_1', 'impacts/glass_1'),
]
LEAST_DIFFERENCE = 0.22


def read(path):
    """Samples of a file as they come out of it, with its rate and channels."""
    with open(path, 'rb') as file:
        return decode(file.read())


@functools.lru_cache(maxsize=None)
def decode(data):
    header = data.find(b'\x01vorbis')
    if header < 0:
        return np.zeros(0), 0, 0
    channels, rate = struct.unpack_from('<BI', data, header + 11)
    raw = subprocess.run(['ffmpeg', '-v', 'error', '-i', '-', '-f', 's16le', '-'], input=data, capture_output=True).stdout
    return np.frombuffer(raw, '<i2').astype(np.float32) / 32768, rate, channels


def fingerprint(sound):
    """How loud 16 bands are in the first and in the later part."""
    spectra = []
    for part in (sound[:4800], sound[4800:24000]):
        power = np.abs(np.fft.rfft(np.pad(part, (0, max(0, 24000 - len(part)))))) ** 2
        edges = np.geomspace(4, len(power) - 1, 17).astype(int)
        spectra += [np.sqrt(power[a:b].sum()) for a, b in zip(edges, edges[1:])]
    return np.array(spectra) / (np.linalg.norm(spectra) or 1)


def problems(assets):
    loudness = importlib.import_module('loudness')
    expected = {name: level for name, _, _, level in importlib.import_module('build').collect()}
    for name, level in expected.items():
        path = os.path.join(assets, 'sounds', f'{name}.ogg')
        if not os.path.exists(path):
            yield f'{name}.ogg is missing; make it with content/build sounds'
    for path in sorted(glob.glob(os.path.join(assets, 'sounds', '**', '*.ogg'), recursive=True)):
        name = os.path.relpath(path, os.path.join(assets, 'sounds'))[:-4]
        if name not in expected:
            yield f'{name}.ogg is made by nothing in content/sounds; remove it'
            continue
        sound, rate, channels = read(path)
        if len(sound) == 0:
            yield f'{name}.ogg can not be read'
        elif (rate, channels) != (RATE, 1):
            yield f'{name}.ogg has {rate} Hz and {channels} channels; it needs {RATE} Hz and one'
        elif abs(loudness.loudest_moment(sound) - expected[name]) > 2.5:
            yield f'{name}.ogg has {loudness.loudest_moment(sound):.0f} dB, not {expected[name]}'
    for one, other in NEIGHBOURS:
        paths = [os.path.join(assets, 'sounds', f'{name}.ogg') for name in (one, other)]
        if all(os.path.exists(path) for path in paths):
            difference = np.linalg.norm(fingerprint(read(paths[0])[0]) - fingerprint(read(paths[1])[0]))
            if difference < LEAST_DIFFERENCE:
                yield f'{one} and {other} sound alike ({difference:.2f}); make them differ'


def convert(assets, name, *options):
    path = os.path.join(assets, 'sounds', f'{name}.ogg')
    subprocess.run(['ffmpeg', '-v', 'error', '-y', '-i', path, *options, f'{path}.new.ogg'], check=True)
    os.replace(f'{path}.new.ogg', path)


def copy_clip(assets, source, target):
    shutil.copy(os.path.join(assets, 'sounds', f'{source}.ogg'), os.path.join(assets, 'sounds', f'{target}.ogg'))


PLANTED = {
    'a missing clip': lambda assets: os.remove(os.path.join(assets, 'sounds', 'interface', 'click.ogg')),
    'a clip with another rate': lambda assets: convert(assets, 'steps/wood_2', '-ar', '22050'),
    'a clip that is too loud': lambda assets: convert(assets, 'steps/wood_3', '-af', 'volume=9dB'),
    'a pistol that sounds like the sniper rifle': lambda assets: copy_clip(assets, 'weapons/AWM/shot_1', 'weapons/G22/shot_1'),
}
