"""The courses, from first steps to clever machines. What each one teaches stands in its first line."""
from machine import Machine


def course(zoom=1):
    machine = Machine(zoom)
    machine.region()
    return machine


def first_steps():
    """A slope leads marbles to the goal."""
    m = course()
    m.box(560, 420, 704, 48)
    m.box(888, 320, 48, 152)
    m.launcher(-560, -330, ["coral-ribbon", "sea-ribbon", "sun-ribbon"], 320)
    m.beam((-820, -60), (240, 260), piece=True)
    m.goal(760, 332, piece=True)
    return m


def zigzag():
    """Pins hold a beam. One beam hands the marbles to the next."""
    m = course(0.8)
    m.box(0, 700, 1100, 48)
    m.box(-526, 600, 48, 152)
    m.goal(-420, 612)
    m.launcher(-820, -460, ["leaf-ribbon", "grape-ribbon", "rose-ribbon", "sun-ribbon"], 384)
    m.shelf((-1080, -180), (240, 40), piece=True)
    m.shelf((760, 120), (-100, 420), piece=True)
    return m


def pipes():
    """Marbles roll through pipes."""
    m = course(0.9)
    m.marble(-760, -540, "laugh", "emojis")
    m.marble(-700, -600, "coral-ribbon")
    m.marble(-820, -610, "leaf-ribbon")
    return m


LESSONS = {"m1": first_steps, "m2": zigzag}
