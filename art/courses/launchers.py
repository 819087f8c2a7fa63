"""Filled launchers, which the strips hold in test mode."""
from machine import Machine

MARBLES = ["coral", "tangerine", "sun", "leaf", "teal", "sea", "grape", "berry"]


def ring():
    m = Machine()
    m.launcher(0, 0, MARBLES, 512)
    return m


def ring_on_slope():
    m = ring()
    m.ramp((-280, 270), (420, 450))
    m.box(-304, 130, 48, 380)
    return m


LAUNCHERS = {"t1": ring, "t2": ring_on_slope}
