"""Finds the walkable ground of a level from its collider file."""
from levels.pipeline import describe
from levels.pipeline.colliders import read_colliders
from levels.pipeline.walkable import Ground


def walkable_ground(level, path):
    """Returns the ground and the place where the first spawn zone stands."""
    west, east, south, north = level.playable
    shapes = [(corners, triangles) for _, _, corners, triangles in read_colliders(path)]
    ground = Ground(shapes, (-east - 1, -west + 1, -north - 1, -south + 1))
    return ground, ground.place_at(*describe.point(level.spawn_zones[0].floor))
