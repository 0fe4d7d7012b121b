"""All skins: weapon, pattern, colour of its marks, and how much of the pattern bare metal shows (blades and slides: all of it)."""
from dataclasses import dataclass
from typing import Callable

from skins.patterns import (camouflage, claws, contours, facets, flames, gears, hexes, jaws, marble, neon, patches, pixels, scales, splashes, sport,
                            tiger, universe)


@dataclass(frozen=True)
class Skin:
    weapon: str
    pattern: Callable
    mark: str
    metal: float = 0.25


SKINS = {
    'G22PixelCamouflage': Skin('G22', pixels('#4f6b52', '#34493c', '#9aa77a', '#222b28', size=0.006), '#d7c26a', 1),
    'G22Nest': Skin('G22', patches('#3a2a1c', '#e2b04a', '#c98a2e', '#f0cf7a', size=0.016, width=0.16, seed=4), '#fff1c2', 1),
    'G22Pattern': Skin('G22', facets('#2f6f86', '#3f8fa3', '#e8e2d2', '#234f66', size=0.020, seed=3), '#f6be3b', 1),
    'P350Cyber': Skin('P350', hexes('#1d2836', '#3b4f66', '#35d6e8', '#e84fa8', size=0.011, seed=2), '#35d6e8'),
    'P350Savannah': Skin('P350', patches('#efd9a6', '#b8702f', '#a25d26', '#c98240', size=0.026, width=0.20, seed=6), '#3f6b3a'),
    'P350ForestSpirit': Skin('P350', scales('#1f4a38', '#3f8a5a', '#a6d86a', edge='#10261e', size=0.016, seed=5), '#d8ff8a'),
    'DeagleCaptainMorgan': Skin('Deagle', contours('#6d4a2c', '#e9c46a', '#a8763e', size=0.06, seed=8), '#e24b3b', 1),
    'DeagleBlood': Skin('Deagle', splashes('#d9dcdd', '#b3202a', '#6e0f1c', seed=5, amount=0.52), '#6e0f1c', 1),
    'DeaglePredator': Skin('Deagle', camouflage('#4a5238', '#2c3325', '#7d8450', '#16190f', size=0.035, seed=9), '#e2702e', 1),
    'DeagleRedDragon': Skin('Deagle', scales('#5a0f16', '#c22a26', '#ff8a3c', edge='#21060a', size=0.013, seed=2), '#ffcf5a', 1),
    'DeagleWinner': Skin('Deagle', sport('#f2ead6', '#d9a52e', '#1f2a36', '#d9a52e', seed=5), '#d9a52e', 1),
    'UMP45Cyberpunk': Skin('UMP45', neon('#1c1430', '#ff4fa0', '#35e0f0', '#ffe25a', seed=4), '#ffe25a', 0.6),
    'UMP45Pixel': Skin('UMP45', pixels('#6a7f96', '#3e5168', '#b4c3cf', '#27323f', size=0.009, seed=3), '#e8edf0', 0.5),
    'UMP45Shark': Skin('UMP45', jaws('#4d6678', '#dfe6e6', '#ffffff', seed=2), '#e24b3b', 0.5),
    'UMP45Winged': Skin('UMP45', scales('#e9edf0', '#9fc4d8', '#4a7fa6', edge='#24425c', size=0.024, seed=7), '#f6be3b', 0.5),
    'P90Radiation': Skin('P90', hexes('#23281c', '#11150d', '#b8f03a', '#7fc41f', size=0.020, seed=6), '#f2e23a'),
    'P90Ghoul': Skin('P90', patches('#1a1226', '#5f8a5a', '#8fb86a', '#3f5f4a', size=0.045, width=0.14, seed=3), '#d05aff'),
    'P90Fury': Skin('P90', flames('#1b1420', '#4a1626', '#a81f2a', '#ef5a2a', '#ffc04a', start=0.62, length=0.62, seed=3), '#ffc04a'),
    'AKRSport': Skin('AKR', sport('#e9e6dd', '#d6332a', '#1d2b3a', seed=1), '#d6332a'),
    'AKRTreasureHunter': Skin('AKR', contours('#dcb878', '#6a3f1c', '#f2dca6', size=0.15, seed=4), '#c22a26'),
    'AKRTiger': Skin('AKR', tiger('#f08a24', '#f8e2b8', '#1c1614', size=0.044, seed=2), '#5fe0c0'),
    'AKR12Cyber': Skin('AKR12', neon('#122430', '#35e0f0', '#58a0ff', '#e8f6ff', seed=8), '#35e0f0'),
    'AKR12PixelCamouflage': Skin('AKR12', pixels('#a89468', '#7a6844', '#d2c193', '#4b4230', size=0.010, seed=6), '#3f4a3a'),
    'AKR12Mechanic': Skin('AKR12', gears('#4d5a64', '#e0a030', '#8a98a2', seed=3), '#f6be3b'),
    'M4Predator': Skin('M4', scales('#18261c', '#3f6a3a', '#9ac24a', edge='#0c120d', size=0.019, seed=4), '#f2e23a'),
    'M4Necromancer': Skin('M4', marble('#1c1730', '#8a4fe0', '#3fd6a0', size=0.09, seed=5), '#6affc0'),
    'M4Tiger': Skin('M4', tiger('#e9edf0', '#ffffff', '#27313c', size=0.048, seed=6), '#4aa8ff'),
    'M4Pro': Skin('M4', sport('#24323f', '#35b8d6', '#f2f4f2', seed=3), '#35b8d6'),
    'M16Camouflage': Skin('M16', camouflage('#6f7f52', '#45543a', '#a89c6a', '#2a3226', size=0.075, seed=2), '#d2c193'),
    'M16Winged': Skin('M16', scales('#30205a', '#7a4fd0', '#f0a0e0', edge='#150c2c', size=0.026, seed=9), '#ffd566'),
    'M16Facet': Skin('M16', facets('#d9e2e6', '#a6b8c2', '#6f8a9a', '#f6f8f8', size=0.042, seed=5), '#ff7a4a'),
    'FamasBeagle': Skin('FAMAS', camouflage('#f4ede0', '#a8632f', '#2a2422', size=0.14, seed=12), '#d6332a'),
    'FamasFury': Skin('FAMAS', flames('#20263a', '#2f3f8a', '#5a5fe0', '#a88aff', '#f0e0ff', start=0.80, length=0.80, seed=6), '#f0e0ff'),
    'AWMSport': Skin('AWM', sport('#1f6ad0', '#f4f6f6', '#ffb52e', seed=2), '#ffb52e'),
    'AWMPhoenix': Skin('AWM', flames('#3a0f24', '#8a1a2a', '#e0482a', '#ff9a30', '#ffe27a', start=0.95, length=0.95, size=0.09, seed=11), '#ffe27a'),
    'AWMGear': Skin('AWM', gears('#5a3f2c', '#c98a3c', '#8a6a4a', size=0.10, seed=7), '#e9c46a'),
    'AWMScratch': Skin('AWM', claws('#3a4a56', '#f0b23a', '#1a232b', seed=3, count=9, size=1.9), '#f0b23a'),
    'M40Quake': Skin('M40', patches('#ff7a2a', '#3c3634', '#4a4240', '#2c2827', size=0.055, width=0.07, seed=8), '#ff7a2a'),
    'M40Pro': Skin('M40', sport('#e8e4da', '#2a8f6a', '#18242c', seed=6), '#2a8f6a'),
    'SM1014Facet': Skin('SM1014', facets('#8a2f4a', '#c24a5f', '#5a1f3a', '#e88a8a', size=0.040, seed=7), '#ffd0c0', 0.7),
    'SM1014Pathfinder': Skin('SM1014', contours('#37564a', '#c8e0a8', '#6a9a6a', size=0.13, seed=9), '#f2a03a', 0.7),
    'SM1014Necromancer': Skin('SM1014', marble('#161d26', '#4fe0a8', '#2a6a9a', size=0.10, seed=3), '#b06aff', 0.7),
    'SM1014NorthernCamouflage': Skin('SM1014', camouflage('#eef2f3', '#b4c4cc', '#74909e', '#44606e', size=0.075, seed=7), '#ff7a4a', 0.7),
    'KnifeBlueBlood': Skin('Knife', splashes('#cfd8de', '#1f5ad0', '#0f2a7a', seed=4, amount=0.44), '#4aa8ff', 1),
    'KnifeMramor': Skin('Knife', marble('#ece8e0', '#3a3f4a', '#b8aa90', size=0.055, seed=8), '#c9a24a', 1),
    'KnifeScratch': Skin('Knife', claws('#2a3038', '#ff5a3a', '#0e1216', seed=6, count=22, size=0.9), '#ff5a3a', 1),
    'KnifeUniverse': Skin('Knife', universe('#0b0d2a', '#2a1f6a', '#8a3fc0', '#f07ab8', '#ffd8a0', seed=4), '#8be6f2', 1),
    'KarambitClaw': Skin('KnifeKarambit', tiger('#d8a24a', '#f4dca8', '#3a1f14', size=0.020, seed=5), '#e24b3b', 1),
    'KarambitIceDragon': Skin('KnifeKarambit', scales('#1f5a8a', '#6ac8e8', '#f0fcff', edge='#0c2c4a', size=0.011, seed=3), '#f0fcff', 1),
    'KarambitScratch': Skin('KnifeKarambit', claws('#39424c', '#58e0c8', '#11161a', seed=2, count=22, size=0.9), '#58e0c8', 1),
    'KarambitUniverse': Skin('KnifeKarambit', universe('#07122a', '#123f6a', '#1fa0a8', '#a8f0c0', '#fff6c0', seed=9), '#ff9be0', 1),
}
