"""Machines that run behind the home screen, seen as one faint shape. Marbles that fall out of them come back."""
from machine import Machine


def clockwork():
    """Two trains of gears that hand marbles down to each other."""
    m = Machine(0.75)
    m.gear_train(-1000, 760, (384, 0), (640, -70), (384, -50), (512, -110))
    m.gear_train(1000, 860, (384, 0), (512, -110), (640, -70), (320, -150))
    for i in range(8):
        m.marble(-800 + 64 * i, -900 - 50 * i)
    m.ramp((-420, 160), (420, 420))
    return m


def drizzle():
    """Marbles drip through pegs and paddles."""
    m = Machine(0.75)
    for row in range(3):
        for i in range(5 - row % 2):
            x, y = (i - (4 - row % 2) / 2) * 480, -360 + 420 * row
            if (row + i) % 2:
                m.part("cross", "beams/1-rect", x, y, "block4", 20 * i, size=(320, 320))
                m.pin(x, y, *(("motor_joint", "motor") if i % 2 else ("motor_left_joint", "motor-left")))
            else:
                m.disc(x, y, 200, "brick")
    for i in range(14):
        m.marble(-900 + 138 * i, -860 - 90 * (i * 5 % 7))
    return m


HOME = {"m100": clockwork, "m101": drizzle}
