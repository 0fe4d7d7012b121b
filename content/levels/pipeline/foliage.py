"""Leaves by the hundred, painted into the light map: what is clipped or stands behind glass has no triangle for each of them.

A `Spray` is an endless cloth of leaves that lie over each other. It tells for each point which leaf is seen there and how the light falls on it.
"""
import numpy

from levels.pipeline.chance import hashed, share

SIDE = 512                        # fields of a spray in a row; it begins anew behind them
TEXEL = 0.02                      # metres, about
WITHIN = ((-0.25, -0.25), (0.25, -0.25), (-0.25, 0.25), (0.25, 0.25))           # points of a texel: with one alone, edges of leaves would have steps


class Spray:
    """One leaf for each field of a grid, `cell` metres wide. Leaves are `long` and reach as far as `wide` to both sides of their spine. They grow along
    `angle`, give or take `spread` radians. `depth` tells for the places where they begin, with a number of chance for each, how far every leaf lies before
    the others, how light and how warm it is."""

    def __init__(self, cell, long, wide, angle, spread, seed, depth):
        columns, rows = (axis.ravel() for axis in numpy.mgrid[0:SIDE, 0:SIDE])
        first, second = (hashed(numpy.stack([columns, rows, numpy.full_like(rows, seed + i)], 1)) for i in (0, 1))
        self.cell = cell
        self.foot = (numpy.stack([columns, rows], 1) + numpy.stack([share(first, 0), share(first, 8)], 1)) * cell
        turn = angle + spread * (2 * share(first, 16) - 1)
        self.way = numpy.stack([numpy.cos(turn), numpy.sin(turn)], 1)
        size = 0.75 + 0.5 * share(first, 24)
        self.long, self.wide = long * size, wide * size
        self.reach = int(numpy.ceil(1.25 * long / cell))
        self.before, self.light, self.warmth = depth(self.foot, second)

    def at(self, places):
        """How light and how warm it is at each place; 0 where one sees between the leaves."""
        light, warmth, before = numpy.zeros(len(places)), numpy.zeros(len(places)), numpy.full(len(places), -numpy.inf)
        places = places % (SIDE * self.cell)
        column, row = (places / self.cell).astype(int).T
        for across in range(-self.reach, self.reach + 1):
            for up in range(-self.reach, self.reach + 1):
                leaf = (column + across) % SIDE * SIDE + (row + up) % SIDE
                near = numpy.flatnonzero(self.before[leaf] > before)
                leaf = leaf[near]
                x, z = ((places[near] - self.foot[leaf] + SIDE * self.cell / 2) % (SIDE * self.cell) - SIDE * self.cell / 2).T
                ahead, aside = self.way[leaf].T
                along, beside = (x * ahead + z * aside) / self.long[leaf], (x * aside - z * ahead) / self.wide[leaf]
                half = numpy.where(along < 0.4, numpy.sqrt(numpy.clip(along / 0.4, 0, 1)), numpy.clip((1 - along) / 0.6, 0, 1) ** 0.8)
                on = abs(beside) < half
                seen, leaf = near[on], leaf[on]
                is_upper = beside[on] * ahead[on] < 0                         # half of it, from the spine on, lies in the light
                light[seen] = self.light[leaf] * numpy.where(is_upper, 1.2, 0.62) * (0.85 + 0.3 * along[on])
                warmth[seen], before[seen] = self.warmth[leaf], self.before[leaf]
        return light, warmth


def tufts(places, size, seed):
    """Leaves hang together in tufts: how far up in its tuft each place is, how far from the tuft's edge, and a number for the tuft, from 0 to 1."""
    places = places / size
    base = numpy.floor(places).astype(int)
    nearest, second, up, number = numpy.full(len(places), 9.0), numpy.full(len(places), 9.0), numpy.zeros(len(places)), numpy.zeros(len(places))
    for across in (-1, 0, 1):
        for above in (-1, 0, 1):
            cell = base + (across, above)
            chance = hashed(numpy.concatenate([cell, numpy.full((len(cell), 1), seed)], 1))
            off = places - cell - 0.15 - 0.7 * numpy.stack([share(chance, 0), share(chance, 8)], 1) - 0.5 * numpy.stack([cell[:, 1] % 2, 0 * cell[:, 1]], 1)
            distance = numpy.hypot(*off.T)
            is_nearer = distance < nearest
            second = numpy.where(is_nearer, nearest, numpy.minimum(second, distance))
            up, number = numpy.where(is_nearer, off[:, 1], up), numpy.where(is_nearer, share(chance, 16), number)
            nearest = numpy.minimum(nearest, distance)
    return up, second - nearest, number
