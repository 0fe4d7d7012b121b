"""Takes the pictures of a built level: blender -b -P pictures.py -- NAME [VIEW...]

Without views: overview, preview, full-screen picture and contact sheet. A view is "x,y,z,x,y,z[,degrees]" (eye and
target in a layout's axes); such pictures go to /tmp, for a quick look.
"""
import importlib
import os
import sys

import numpy

from kit import asset_path, reset
from kit.paths import SHEETS

from levels.pipeline.ground import walkable_ground
from levels.pipeline.meshes import read_level
from levels.pipeline.overview import draw_overview
from levels.pipeline.pictures import Studio, save
from levels.scene import View


def take_all(name):
    level, studio, file = open_studio(name)
    ground, start = walkable_ground(level, file('colliders.glb'))
    draw_overview(studio, level, ground, start, file('overview.png'))
    save(file('full-screen.png'), studio.take(level.cover_view, 1920, 1080))
    save(file('preview.png'), studio.take(level.cover_view, 512, 288))
    save(os.path.join(SHEETS, f'level-{name}.png'), contact_sheet(studio, level))


def open_studio(name):
    reset()
    level = importlib.import_module('levels.' + name).build()

    def file(short):
        return asset_path('levels', name, short)
    return level, Studio(level, *read_level(file('level.glb')), file('light.png')), file


def contact_sheet(studio, level, width=600, height=338):
    """Nine places."""
    pictures = [studio.take(view, width, height, 16) for view in [level.cover_view, *level.views]]
    rows = [numpy.concatenate(pictures[i:i + 3], 1) for i in range(0, len(pictures), 3)]
    return numpy.concatenate(rows, 0)


def take_views(name, views):
    _, studio, _ = open_studio(name)
    for number, text in enumerate(views):
        numbers = [float(part) for part in text.split(',')]
        view = View('', numbers[:3], numbers[3:6], numbers[6] if len(numbers) > 6 else 60)
        save(f'/tmp/{name}-{number}.png', studio.take(view, 1280, 720, 12))


if __name__ == '__main__':
    name, *views = sys.argv[sys.argv.index('--') + 1:]
    take_views(name, views) if views else take_all(name)
