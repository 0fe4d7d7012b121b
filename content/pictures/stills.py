"""Lets the game take pictures of itself: assets/pictures/menu/PLACE.jpg for the places of assets/data/menu-world.json.

The menu shows its world's pictures until the world has loaded, so nobody stands there. They are wider than most screens, which cut
their sides. The cards of the modes have their people. Needs the game's tools and a screen (DISPLAY).
"""
import os
import subprocess

from kit.paths import ASSETS, asset_path

WORLD = ('play', 'inventory', 'signIn', 'signInNarrow', 'lobby', 'lobbyNarrow')
CARDS = ('cardDefuse', 'cardDeathmatch', 'cardArmsRace')


def take(places, size, *options):
    folder = os.path.dirname(asset_path('pictures', 'menu', 'x'))
    command = ['dotnet', 'run', '--project', 'src/App', '-c', 'Release', '--', 'stills', *places, '--out', folder, '--size', size, *options]
    subprocess.run(command, cwd=os.path.dirname(ASSETS), check=True)
    print('wrote', *places)


if __name__ == '__main__':
    take(WORLD, '2520x1080', '--empty')
    take(CARDS, '740x1232')
