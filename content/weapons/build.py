"""Builds one weapon, near and far: content/build weapons-NAME"""
import importlib
import sys

from kit import *
from weapons.model import FAR_TRIANGLES, NEAR_TRIANGLES, Weapon


def main(name):
    module = importlib.import_module('weapons.' + name.lower())
    for suffix, build, budget in (('', module.build, NEAR_TRIANGLES), ('_far', module.build_far, FAR_TRIANGLES)):
        reset()
        weapon = Weapon(name, suffix)
        build(weapon)
        weapon.export(asset_path('models', 'weapons', weapon.name + '.glb'), budget)


if __name__ == '__main__':
    main(sys.argv[sys.argv.index('--') + 1])
