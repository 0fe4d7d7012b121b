"""Contact sheets of one character: its two meshes, the body clips and the weapon clips at four moments each. Without a name, all side by side."""
import sys

from characters.check import CHARACTERS
from kit import *
from kit import preview
from kit.playback import Model
from weapons.grips import GRIPS
from weapons.held import EXAMPLES, show_weapon

MOMENTS = (0.0, 0.3, 0.55, 0.8)


class Sheet:
    """Figures in rows, each with a weapon in its hands. cell: width and height in metres, floor: lower edge of the picture."""

    def __init__(self, character, columns, cell=(1.25, 2.05), floor=0.0, pixels_a_metre=110):
        reset()
        self.dress(character)
        self.columns, self.cell, self.floor, self.pixels = columns, cell, floor, pixels_a_metre
        self.count = 0

    def dress(self, character):
        self.model = Model(asset_path('models', 'characters', character + '.glb'), asset_path('models', 'characters', 'clips.glb'))

    def add(self, clip, moment, angle=32, name=None, far=False):
        """Weapon clips play over `idle`, as in the game."""
        place = self.next_cell()
        family = next((family for family in GRIPS if clip.startswith(family)), None)
        playing = (clip, moment * self.model.clips[clip].seconds)
        world = self.model.pose(('idle', 0.0), playing) if family else self.model.pose(playing)
        matrix = place @ turn(angle, 'Z')
        for points, normals, triangles, colours in self.model.meshes(world, skip=('Body' if far else 'Body_LOD1',)):
            visible = points[triangles][..., 1].mean(1) > self.floor
            preview.show(points, normals, triangles[visible], colours, matrix=matrix)
        action = clip.removeprefix(family + '_') if family else 'idle'
        show_weapon(EXAMPLES[family or 'rifle'], '_far', action, moment, world, matrix)
        if name:
            preview.label(name, place @ Vector((0, -3, self.floor + self.cell[1] - 0.11)), 0.075)

    def next_cell(self):
        row, column = divmod(self.count, self.columns)
        self.count += 1
        return move(column * self.cell[0], 0, -row * self.cell[1])

    def save(self, path):
        width, height = self.columns * self.cell[0], -(-self.count // self.columns) * self.cell[1]
        preview.front_camera(((width - self.cell[0]) / 2, 0, self.floor + self.cell[1] - height / 2), height)
        preview.render(path, round(width * self.pixels), round(height * self.pixels), samples=8)
        preview.write_sheet(path, preview.read_picture(path))


def body_sheet(character):
    sheet = Sheet(character, columns=12, floor=-0.06)
    clips = [name for name in sheet.model.clips if not name.startswith(tuple(GRIPS))]
    for clip in clips:
        for i, moment in enumerate(MOMENTS):
            sheet.add(clip, moment, name=clip if i == 0 else None)
    for angle, far in ((25, False), (180, False), (-65, False), (25, True), (180, True), (-65, True)):
        sheet.add('idle', 0, angle, 'near' if angle == 25 and not far else 'far' if angle == 25 else None, far)
    sheet.save(f'{SHEETS}/{character}_body.png')


def weapon_sheet(character):
    sheet = Sheet(character, columns=16, cell=(1.15, 1.05), floor=0.93, pixels_a_metre=120)
    for clip in (name for name in sheet.model.clips if name.startswith(tuple(GRIPS))):
        for i, moment in enumerate(MOMENTS):
            sheet.add(clip, moment, name=clip if i == 0 else None)
    sheet.save(f'{SHEETS}/{character}_weapons.png')


def line_up():
    sheet = Sheet(CHARACTERS[0], columns=len(CHARACTERS), floor=-0.06)
    for angle, far in ((25, False), (-65, False), (205, False), (25, True), (205, True)):
        for character in CHARACTERS:
            sheet.dress(character)
            sheet.add('idle', 0, angle, character if angle == 25 and not far else None, far)
    sheet.save(f'{SHEETS}/soldiers.png')


if __name__ == '__main__':
    names = sys.argv[sys.argv.index('--') + 1:]
    if not names:
        line_up()
    for name in names:
        body_sheet(name)
        weapon_sheet(name)
