"""The outline of a picture: one closed line of few points around its largest opaque shape."""
from PIL import Image

OPAQUE = 128
STEPS = ((1, 0), (1, 1), (0, 1), (-1, 1), (-1, 0), (-1, -1), (0, -1), (1, -1))


def outline(file, scale=1, tolerance=1.5):
    """x1, y1, x2, y2, ... in content units from the upper left corner; the first point is not repeated."""
    with Image.open(file) as picture:
        alpha = picture.convert("RGBA").getchannel("A")
    points = simplify(largest_border(alpha), tolerance * scale)
    return [round(value / scale, 1) for point in points for value in point]


def largest_border(alpha):
    width, height = alpha.size
    pixels = alpha.load()

    def solid(x, y):
        return 0 <= x < width and 0 <= y < height and pixels[x, y] >= OPAQUE

    seen, best = set(), []
    for y in range(height):
        for x in range(width):
            if solid(x, y) and not solid(x - 1, y) and (x, y) not in seen:
                border = walk(solid, x, y)
                seen.update(border)
                if len(border) > len(best):
                    best = border
    if len(best) < 8:
        raise ValueError("nothing to outline")
    return best


def walk(solid, x, y):
    """Round the shape clockwise, pixel by pixel, from a pixel with nothing on its left."""
    start, direction, border = (x, y), 0, [(x, y)]
    while True:
        for turn in range(8):
            way = (direction + 6 + turn) % 8  # first try the left-hand side
            if solid(x + STEPS[way][0], y + STEPS[way][1]):
                x, y, direction = x + STEPS[way][0], y + STEPS[way][1], way
                break
        else:
            return border
        if (x, y) == start:
            return border
        border.append((x, y))


def simplify(points, tolerance):
    """Douglas and Peucker: leaves out points that lie close to the line between their neighbours."""
    far = max(range(len(points)), key=lambda i: (points[i][0] - points[0][0]) ** 2 + (points[i][1] - points[0][1]) ** 2)
    return keep(points[:far + 1], tolerance)[:-1] + keep(points[far:] + points[:1], tolerance)[:-1]


def keep(points, tolerance):
    (ax, ay), (bx, by) = points[0], points[-1]
    length = ((bx - ax) ** 2 + (by - ay) ** 2) ** .5 or 1
    distance, index = max((abs((bx - ax) * (ay - y) - (ax - x) * (by - ay)) / length, i)
                          for i, (x, y) in enumerate(points))
    if distance <= tolerance:
        return [points[0], points[-1]]
    return keep(points[:index + 1], tolerance)[:-1] + keep(points[index:], tolerance)
