"""Puts finished weapons into the hands of posed bodies and arms, for contact sheets."""
from kit import *
from kit import preview
from kit.playback import Model
from weapons.grips import FAMILIES

TO_BLENDER = Matrix(((1, 0, 0, 0), (0, 0, -1, 0), (0, 1, 0, 0), (0, 0, 0, 1)))
EXAMPLES = {family: name for name, family in reversed(FAMILIES.items())}        # the first weapon of each family


def socket(world, name):
    return TO_BLENDER @ Matrix(world[name].tolist()) @ TO_BLENDER.inverted()


def show_weapon(name, suffix, action, moment, world, matrix=Matrix()):
    """`world` is the holder's pose at this moment of the action (0 to 1); the weapon's own clip moves its parts."""
    model = Model(asset_path('models', 'weapons', name + suffix + '.glb'))
    playing = [(action, moment * model.clips[action].seconds)] if action in model.clips else []
    preview.show_model(model, model.pose(*playing), matrix @ socket(world, 'WeaponSocket'))
