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

GUNS = ('G22', 'P350', 'Deagle', 'UMP45', 'P90', 'AKR', 'AKR12', 'M4', 'M16', 'FAMAS', 'AWM', 'M40', 'SM1014')

# Sounds that nobody may take for each other, and how many decibels apart they must be (see likeness.py).
APART = (
    (8, [f'weapons/{gun}/shot' for gun in GUNS]),
    (8, [f'weapons/{gun}/far' for gun in GUNS]),
    (7, ['steps/stone', 'steps/earth', 'steps/wood', 'steps/metal']),
    (6, ['impacts/concrete', 'impacts/metal', 'impacts/wood', 'impacts/glass', 'impacts/ground', 'impacts/body']),
)

# What answers to something that is seen or done must begin with it.
PROMPT = ('weapons/', 'steps/earth', 'steps/metal', 'steps/stone', 'steps/wood', 'impacts/', 'interface/', 'bomb/beep')
GROWS = ('interface/rush',)       # with the flight that it belongs to
LATEST_START = 0.008

# What comes from nowhere or from everywhere has two channels.
WIDE = ('music/', 'ambience/level_')


def read(path):
    """Samples of a file as they come out of it, in rows when there are two channels, with its rate and channels."""
    with open(path, 'rb') as file:
        return decode(file.read())


@functools.lru_cache(maxsize=None)
def decode(data):
    header = data.find(b'\x01vorbis')
    if header < 0:
        return np.zeros(0), 0, 0
    channels, rate = struct.unpack_from('<BI', data, header + 11)
    raw = subprocess.run(['ffmpeg', '-v', 'error', '-i', '-', '-f', 's16le', '-'], input=data, capture_output=True).stdout
    sound = np.frombuffer(raw, '<i2').astype(np.float32) / 32768
    return sound.reshape(-1, channels).T if channels > 1 else sound, rate, channels


def seconds_until_heard(sound):
    return np.argmax(np.abs(sound) > 0.1 * np.max(np.abs(sound))) / RATE


def alike(clips):
    """Which kinds of sounds are too close to each other."""
    likeness = importlib.import_module('likeness')
    for least, kinds in APART:
        portraits = {}
        for kind in kinds:
            recordings = [sound for name, sound in clips.items() if name.rpartition('_')[0] == kind]
            if recordings:
                portraits[kind] = [likeness.portrait(sound) for sound in recordings]
        if len(portraits) > 1:
            difference, one, other = likeness.closest(portraits)
            if difference < least:
                yield f'{one} and {other} sound alike: {difference:.1f} dB apart, not {least}; make them differ'


def problems(assets):
    loudness = importlib.import_module('loudness')
    expected = {name: level for name, _, _, level in importlib.import_module('build').collect()}
    for name, level in expected.items():
        path = os.path.join(assets, 'sounds', f'{name}.ogg')
        if not os.path.exists(path):
            yield f'{name}.ogg is missing; make it with content/build sounds'
    clips = {}
    for path in sorted(glob.glob(os.path.join(assets, 'sounds', '**', '*.ogg'), recursive=True)):
        name = os.path.relpath(path, os.path.join(assets, 'sounds'))[:-4]
        if name not in expected:
            yield f'{name}.ogg is made by nothing in content/sounds; remove it'
            continue
        sound, rate, channels = read(path)
        wanted_channels = 2 if name.startswith(WIDE) else 1
        if sound.size == 0:
            yield f'{name}.ogg can not be read'
        elif (rate, channels) != (RATE, wanted_channels):
            yield f'{name}.ogg has {rate} Hz and {channels} channels; it needs {RATE} Hz and {wanted_channels}'
        elif abs(loudness.loudest_moment(sound) - expected[name]) > 2.5:
            yield f'{name}.ogg has {loudness.loudest_moment(sound):.0f} dB, not {expected[name]}'
        elif np.max(np.abs(sound)) >= 0.9999:
            yield f'{name}.ogg is cut off at its peaks; make it quieter'
        elif name.startswith(PROMPT) and name not in GROWS and seconds_until_heard(sound) > LATEST_START:
            yield f'{name}.ogg is heard {seconds_until_heard(sound) * 1000:.0f} ms late; let it begin at once'
        clips[name] = sound
    yield from alike(clips)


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
    'a step that is heard late': lambda assets: convert(assets, 'steps/metal_1', '-af', 'adelay=30'),
    'a pistol that sounds like another one': lambda assets: [copy_clip(assets, f'weapons/P350/shot_{i}', f'weapons/G22/shot_{i}') for i in (1, 2, 3)],
}
