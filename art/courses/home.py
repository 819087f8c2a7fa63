"""Machines that run behind the home screen, seen as one faint shape. Marbles that fall out of them come back."""
from machine import Machine


def clockwork():
    """Two trains of gears that hand marbles down to each other."""
    m = Machine(0.75)
    m.gear_train(-980, 230, (640, 0), (384, -50), (512, -110))
    m.gear_train(860, 300, (512, 0), (640, -70), (320, -150))
    for i in range(8):
        m.marble(-800 + 64 * i, -900 - 50 * i)
    m.ramp((-660, 250), (-300, 350))  # beside what stands in the middle of the screen
    m.ramp((300, 350), (660, 250))
    return m


def playground():
    """Planks tip, wheels turn, and marbles hop from one to the next."""
    m = Machine(0.75)

    def plank(x, y, width, turn, *pin):
        m.part("capsule", "beams/1-capsule", x, y, "brick" if not pin else "block2", turn, (width, 80), (256, 128))
        if pin:
            m.pin(x, y)

    plank(-1100, -20, 520, 14)
    m.gear_train(-880, 250, (320, 0), (512, 10))
    plank(1090, 0, 480, -14)
    plank(770, 330, 640, 6, "tips")
    for i in range(6):
        for side in (-1, 1):
            m.marble(side * (1300 - 70 * i), -700 - 110 * i)
    return m


def conveyors():
    """Belts lift marbles, and swings hang between them."""
    m = Machine(0.75)
    for side in (-1, 1):
        low, high = (side * 1100, 420), (side * 520, -60)
        for at in (low, high):
            m.disc(*at, 192, "block2")
        m.belt(low, high, 192)
        m.pin(*low)
        m.motor(*high, to_left=side > 0)
        m.ramp(*sorted([(side * 1500, 120), (side * 1180, 200)]))
    m.box(0, -560, 900, 48)
    m.beam((-300, 0), (300, 80), "wood")  # so that marbles roll off, and come again from above
    for x, y in ((-260, 5), (260, 75)):
        m.rope((x, -560), (x, y))
    for i in range(6):
        for side in (-1, 1):
            m.marble(side * (1440 - 40 * i), -300 - 110 * i)
    return m


HOME = {"m100": clockwork, "m101": playground, "m102": conveyors}
