"""Contact sheet of all weapons: both sides, from the shooter's left, the distant model, and the icon as small as it gets."""
import sys

from kit import *
from kit import preview
from kit.playback import Model
from weapons.bands import UPRIGHT
from weapons.grips import FAMILIES

CELL = (1.20, 0.44)                 # metres
PIXELS = 330                        # a metre
VIEWS = (('', 90, 0), ('', -90, 0), ('', -48, -22), ('_far', 90, 0))       # file, turned about the upright axis, tipped to the viewer


def show(name, suffix, angle, tip, place):
    model = Model(asset_path('models', 'weapons', name + suffix + '.glb'))
    world = model.pose()
    points = numpy_points(model, world)
    matrix = turn(-tip, 'X') @ turn(angle, 'Z') @ (turn(90, 'X') if name in UPRIGHT else Matrix())
    placed = [matrix @ point for point in points]
    middle = [(min(p[i] for p in placed) + max(p[i] for p in placed)) / 2 for i in range(3)]
    width, height = (max(p[i] for p in placed) - min(p[i] for p in placed) for i in (0, 2))
    larger = min(2.6, 0.94 * CELL[0] / width, 0.90 * CELL[1] / height)
    preview.show_model(model, world, place @ scale(larger) @ move(-middle[0], 0, -middle[2]) @ matrix)
    return sum(len(triangles) for _, _, triangles, _ in model.meshes(world))


def numpy_points(model, world):
    return [Vector((x, -z, y)) for points, *_ in model.meshes(world) for x, y, z in points]


def sheet(names, path):
    reset()
    for row, name in enumerate(names):
        for column, (suffix, angle, tip) in enumerate(VIEWS):
            place = move(column * CELL[0], 0, -row * CELL[1])
            count = show(name, suffix, angle, tip, place)
            if column in (0, 3):
                preview.label(f'{name + suffix}  {count}', place @ Vector((-0.40, -3, -0.19)), 0.04)
    width, height = len(VIEWS) * CELL[0], len(names) * CELL[1]
    preview.front_camera(((width - CELL[0]) / 2, 0, CELL[1] / 2 - height / 2), height)
    preview.render(path, round(width * PIXELS), round(height * PIXELS), samples=12)
    preview.write_sheet(path, preview.read_picture(path))


if __name__ == '__main__':
    names = sys.argv[sys.argv.index('--') + 1:]
    sheet(names or list(FAMILIES), f'{SHEETS}/weapons.png')
