"""Writes level.json: everything about a level that isn't geometry, in the game's axes (x right, y up, z forward)."""
import json

from mathutils import Vector


def point(position):
    x, y, z = position
    return [tidy(-x), tidy(z), tidy(-y)]


def box(x0, x1, y0, y1, z0, z1):
    return {'centre': point(((x0 + x1) / 2, (y0 + y1) / 2, (z0 + z1) / 2)), 'size': [tidy(x1 - x0), tidy(z1 - z0), tidy(y1 - y0)]}


def zone_box(zone):
    x, y, z = zone.floor
    width, depth, height = zone.size
    return box(x - width / 2, x + width / 2, y - depth / 2, y + depth / 2, z, z + height)


def tidy(number):
    return round(float(number), 3) + 0.0


def overview(level):
    """The square the overview picture shows, as its camera's position and half its width."""
    west, east, south, north = level.playable
    centre = ((west + east) / 2, (south + north) / 2, 60)
    return centre, max(east - west, north - south) / 2 + 2


def cover_view(level):
    return {'eye': point(level.cover_view.eye), 'target': point(level.cover_view.target)}


def bounds(level):
    return box(*level.playable, -1, 20)


def describe(level, probes):
    sky = level.atmosphere
    camera, half_size = overview(level)
    return {
        'id': level.name,
        'displayName': level.display_name,
        'bounds': bounds(level),
        'meshes': 'level.glb', 'lightmap': 'light.png', 'colliders': 'colliders.glb',
        'pictures': {'preview': 'preview.png', 'fullScreen': 'full-screen.png'},
        'overview': {'picture': 'overview.png', 'cameraPosition': point(camera), 'cameraSize': half_size},
        'coverView': cover_view(level),
        'light': {
            'towardsSun': [tidy(k) for k in Vector(point(sky.towards_sun)).normalized()],
            'sun': sky.sun, 'ambientTint': sky.ambient_tint, 'lightmapScale': 1.6,
            'characterSky': sky.character_sky, 'characterGround': sky.character_ground},
        'fog': {'colour': sky.fog, 'start': sky.fog_start, 'density': sky.fog_density, 'backdropHaze': sky.backdrop_haze},
        'sky': {'middle': sky.sky_middle, 'top': sky.sky_top, 'sunGlow': sky.sun_glow},
        'probes': probes,
        **places(level),
        'occluders': [box(*limits) for limits in level.occluders],
        'looseGround': loose_ground(level),
    }


def loose_ground(level):
    return [{'surface': surface, **box(*limits)} for surface, limits in level.loose_ground]


def places(level):
    """What has a meaning for the rules of a match."""
    return {
        'spawnZones': [
            {'team': zone.owner, **zone_box(zone), 'yaw': tidy(zone.yaw), 'modes': list(zone.modes), 'opening': zone.opening}
            for zone in level.spawn_zones],
        'buyZones': [{'team': zone.owner, **zone_box(zone)} for zone in level.buy_zones],
        'bombSites': [{'site': zone.owner, **zone_box(zone)} for zone in level.bomb_sites],
        'ways': [{'site': way.zone.owner, 'name': way.name, **zone_box(way.zone)} for way in level.ways],
        'sightLines': [{'name': line.name, 'gun': line.gun, 'from': point(line.start), 'to': point(line.end)} for line in level.sight_lines],
        'flames': [{'effect': effect, 'position': point(position)} for effect, position in level.flames],
        'ambience': {'type': level.ambience, 'zones': [{'type': zone.owner, 'boxes': [zone_box(zone)]} for zone in level.ambience_zones]},
    }


def rewrite_places(path, level):
    """Leaves all that is seen as it was built last."""
    with open(path) as file:
        description = json.load(file)
    write(path, {**description, 'coverView': cover_view(level), 'bounds': bounds(level), **places(level), 'looseGround': loose_ground(level)})


def write(path, description):
    """Readable and small: one line for each entry of a list."""
    lines = []
    for key, value in description.items():
        if isinstance(value, list) and value and isinstance(value[0], dict):
            entries = ',\n'.join('    ' + json.dumps(entry) for entry in value)
            lines.append(f'  {json.dumps(key)}: [\n{entries}\n  ]')
        else:
            lines.append(f'  {json.dumps(key)}: {json.dumps(value)}')
    with open(path, 'w') as file:
        file.write('{\n' + ',\n'.join(lines) + '\n}\n')
