"""Checks how much of the picture a player's own arms and weapon hide while nothing happens, that they leave those clear who are aimed at, that guns point
there, and that nobody ever sees where a sleeve ends."""
import math
import os

import numpy

from kit.glb import Glb
from kit.playback import Model
from weapons.grips import FAMILIES, GRIPS

FOLDERS = ['models/arms', 'models/weapons']
WIDTH, HEIGHT = 256, 144
VIEW_HEIGHT = 45                    # degrees
NEAREST = 0.02                      # metres
MOST = 0.125                        # of the picture: a whole gun with both hands, from the lower right corner up
CLEAR = 18                          # pixels right of the crosshair and below it
ASTRAY = 5                          # pixels that the line of a barrel may pass beside the crosshair
MOMENTS = 16                        # of each clip
SLEEVE_END = 0.085                  # metres that the uppermost ring of a sleeve is wide, across the body
HIDDEN_AT_REST = ('SightReticle', 'SightLens', 'Cartridge1', 'Cartridge2')


def problems(assets):
    for side in ('ct', 'tr'):
        arms = Model(os.path.join(assets, 'models', 'arms', side + '.glb'), os.path.join(assets, 'models', 'arms', 'clips.glb'))
        for weapon, family in FAMILIES.items():
            model = Model(os.path.join(assets, 'models', 'weapons', weapon + '.glb'))
            hidden = hidden_part(arms, model, family)
            if hidden.mean() > MOST:
                yield f'{weapon} in the hands of {side} hides {hidden.mean():.1%} of the picture, {MOST:.1%} are allowed; hold it lower or farther off'
            if hidden[HEIGHT // 2:HEIGHT // 2 + CLEAR, WIDTH // 2:WIDTH // 2 + CLEAR].any():
                yield f'{weapon} in the hands of {side} reaches the place beside the crosshair where enemies stand; hold it lower or farther right'
            if GRIPS[family].muzzle and (astray := barrel_astray(arms, model, family)) > ASTRAY:
                yield f'the barrel of {weapon} in the hands of {side} points {astray:.0f} pixels past the crosshair, {ASTRAY} are allowed; turn it in VIEWS'
        for clip in arms.clips:
            if moments := moments_with_sleeve_end(arms, clip):
                yield f'{side} sees where a sleeve ends in {clip}, at {moments[0]:.2f} of it; lower the elbow or the shoulder'


def hidden_part(arms, weapon, family):
    pose = arms.pose((f'{family}_idle', 0))
    to_eye = numpy.linalg.inv(pose['EyePoint'])
    hidden = numpy.zeros((HEIGHT, WIDTH), bool)
    for points, _, triangles, _ in arms.meshes(pose):
        fill(hidden, points, triangles, to_eye)
    for points, _, triangles, _ in weapon.meshes(weapon.pose(), HIDDEN_AT_REST):
        fill(hidden, points, triangles, to_eye @ pose['WeaponSocket'])
    return hidden


def barrel_astray(arms, weapon, family):
    """How far from the crosshair the barrel's line passes, prolonged in the picture."""
    pose = arms.pose((f'{family}_idle', 0))
    to_eye = numpy.linalg.inv(pose['EyePoint']) @ pose['WeaponSocket'] @ weapon.pose()['MuzzlePoint']
    muzzle, behind = (on_picture((to_eye @ (0, 0, -back, 1))[None, :3])[0] - (WIDTH / 2, HEIGHT / 2) for back in (0, 0.1))
    along = behind - muzzle
    return abs(muzzle[0] * along[1] - muzzle[1] * along[0]) / numpy.linalg.norm(along)


def moments_with_sleeve_end(arms, clip):
    """Shares of the clip's length."""
    (at_rest, *_), = arms.meshes(arms.pose())
    across = numpy.abs(at_rest[:, 0])
    end = across < across.min() + SLEEVE_END
    return [share for share in numpy.linspace(0, 1, MOMENTS) if is_seen(arms, end, (clip, share * arms.clips[clip].seconds))]


def is_seen(arms, which, moment):
    pose = arms.pose(moment)
    (points, *_), = arms.meshes(pose)
    to_eye = numpy.linalg.inv(pose['EyePoint'])
    x, y, depth = (points[which] @ to_eye[:3, :3].T + to_eye[:3, 3]).T
    top = depth * math.tan(math.radians(VIEW_HEIGHT / 2))
    return ((depth > NEAREST) & (numpy.abs(y) < top) & (numpy.abs(x) < top * WIDTH / HEIGHT)).any()


def fill(hidden, points, triangles, to_eye):
    """Marks the pixels whose middle lies in a triangle."""
    seen = points @ to_eye[:3, :3].T + to_eye[:3, 3]
    places = on_picture(seen)
    for corners in places[triangles[(seen[triangles, 2] > NEAREST).any(1)]]:
        left, top = numpy.maximum(numpy.floor(corners.min(0)), 0).astype(int)
        right, bottom = numpy.minimum(numpy.ceil(corners.max(0)), (WIDTH, HEIGHT)).astype(int)
        if left < right and top < bottom:
            x, y = numpy.arange(left, right) + 0.5, numpy.arange(top, bottom)[:, None] + 0.5
            sides = [(b[0] - a[0]) * (y - a[1]) - (b[1] - a[1]) * (x - a[0]) for a, b in zip(corners, numpy.roll(corners, -1, 0))]
            hidden[top:bottom, left:right] |= (numpy.minimum.reduce(sides) >= 0) | (numpy.maximum.reduce(sides) <= 0)


def on_picture(seen):
    """Pixels of points before the eye."""
    depth = numpy.maximum(seen[:, 2], NEAREST)
    size = HEIGHT / 2 / math.tan(math.radians(VIEW_HEIGHT / 2))
    return numpy.stack((WIDTH / 2 - seen[:, 0] / depth * size, HEIGHT / 2 - seen[:, 1] / depth * size), 1)


# ---- planted mistakes

def move_eye(assets, up, forward):
    path = os.path.join(assets, 'models', 'arms', 'ct.glb')
    glb = Glb(path)
    eye = glb.nodes()[glb.node('EyePoint')]
    x, y, z = eye['translation']          # against the chest: to its side, up and forward
    eye['translation'] = [x, y + up, z + forward]
    glb.write(path)


def tilt_eye(assets, degrees):
    path = os.path.join(assets, 'models', 'arms', 'ct.glb')
    glb = Glb(path)
    eye = glb.nodes()[glb.node('EyePoint')]
    x, y, z, w = eye.get('rotation', (0, 0, 0, 1))
    sin, cos = math.sin(math.radians(degrees) / 2), math.cos(math.radians(degrees) / 2)
    eye['rotation'] = [x * cos + w * sin, y * cos + z * sin, z * cos - y * sin, w * cos - x * sin]
    glb.write(path)


PLANTED = {
    'arms that are held too high': lambda assets: move_eye(assets, -0.06, 0),
    'guns that point past the crosshair': lambda assets: tilt_eye(assets, -4),
    'arms that end in the picture': lambda assets: move_eye(assets, 0.05, -0.35),
}
