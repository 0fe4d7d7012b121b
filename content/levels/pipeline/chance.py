"""Chance that always falls the same way."""
import numpy
from scipy import ndimage

GRID = (numpy.random.default_rng(3).random((64, 64, 64), numpy.float32) - 0.5) * 1.5


def slow(points, metres):
    """Between -0.75 and 0.75, through values at the corners of a grid."""
    points = (points / metres).T
    base = numpy.floor(points)
    part = points - base
    return ndimage.map_coordinates(GRID, base + part * part * (3 - 2 * part), order=1, mode='grid-wrap')


def hashed(cells):
    """A number for each cell that looks like chance."""
    x, y, z = (cells[:, i].astype(numpy.uint32) for i in range(3))
    number = x * numpy.uint32(73856093) ^ y * numpy.uint32(19349663) ^ z * numpy.uint32(83492791)
    for shift in (15, 13, 16):
        number = (number ^ (number >> numpy.uint32(shift))) * numpy.uint32(2246822519)
    return number


def share(number, shift):
    """Eight bits of a number as a share, from 0 to 1."""
    return ((number >> numpy.uint32(shift)) & numpy.uint32(255)) / numpy.float32(255)
