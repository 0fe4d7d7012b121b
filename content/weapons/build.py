"""Builds one weapon, near, near for weak machines, and far: content/build weapons-NAME"""
import importlib
import sys
from contextlib import nullcontext

from kit import *
from weapons.model import COARSE, COARSE_TRIANGLES, FAR, FAR_TRIANGLES, NEAR_TRIANGLES, Weapon


def main(name):
    module = importlib.import_module('weapons.' + name.lower())
    for suffix, build, budget in (('', module.build, NEAR_TRIANGLES), (COARSE, module.build, COARSE_TRIANGLES), (FAR, module.build_far, FAR_TRIANGLES)):
        reset()
        weapon = Weapon(name, suffix)
        with without_chamfers() if suffix == COARSE else nullcontext():
            build(weapon)
        weapon.export(asset_path('models', 'weapons', weapon.name + '.glb'), budget)


if __name__ == '__main__':
    main(sys.argv[sys.argv.index('--') + 1])
