"""Describes a character made of paper parts and writes it as a skeleton for the game.

Everything is said in the coordinates of one drawing, y downwards: parts are drawn where they sit, bones are the points
round which they turn, and an animation says how far each bone moves away from that. Angles are degrees clockwise,
times are seconds. Parts are laid on each other in the order in which they are added.
"""
from kit import drawing

SOFT = {"curve": .35, "c2": 0, "c3": .65, "c4": 1}  # leaves slowly, arrives slowly
PIXELS = 2  # for each unit on the bench, since the player can zoom


class Rig:
    def __init__(self, name, scale=1., shown=1., folder="shape"):
        """scale: units of the game for one of the drawing; shown: what the game will scale the character by."""
        self.folder = f"assets/skel/{folder}/{name}"
        self.name, self.scale, self.density = name, scale, scale * shown * PIXELS
        self.points = {"root": (0, 0)}
        self.bones = [{"name": "root"}]
        self.slots, self.attachments, self.pictures, self.animations = [], {}, {}, {}

    def bone(self, name, x, y, parent="root"):
        left, top = self.points[parent]
        self.points[name] = x, y
        self.bones.append({"name": name, "parent": parent, "x": self._length(x - left), "y": self._length(top - y)})

    def part(self, name, bone, box, body, hidden=False):
        """A drawing; box: left, top, width and height of what it covers."""
        self.pictures[name] = drawing(body, box[2], box[3], box, self.density)
        self.place(name, name, bone, 0, 0, box, hidden)

    def again(self, slot, picture, bone, dx, dy, hidden=False):
        """Another piece of an earlier part, moved away from where that was drawn."""
        self.place(slot, picture, bone, dx, dy, self.attachments[picture]["box"], hidden)

    def place(self, slot, picture, bone, dx, dy, box, hidden):
        left, top, width, height = box
        x, y = self.points[bone]
        self.slots.append({"name": slot, "bone": bone, "attachment": picture} |
                          ({"color": "ffffff00"} if hidden else {}))
        self.attachments[slot] = {"picture": picture, "box": box, "region": {
            "x": self._length(left + width / 2 + dx - x), "y": self._length(y - top - height / 2 - dy),
            "width": self._length(width), "height": self._length(height)}}

    def animate(self, name, steady=(), **tracks):
        """bone_turn, bone_move, bone_size or part_fade = (time, value ...) ...; "-" in a name is written "_".

        turn: degrees; move: x, y; size: both ways, or across and down; fade: 0 to 1, at once. What moves `steady` keeps
        its speed from one key to the next; all else starts and stops softly.
        """
        bones, slots = {}, {}
        for track, keys in tracks.items():
            target, _, what = track.rpartition("_")
            target = target.replace("_", "-")
            if what == "fade":
                self._known(target, self.attachments)
                slots[target] = {"color": [
                    {"time": time, "color": f"ffffff{round(255 * value):02x}", "curve": "stepped"}
                    for time, value in keys]}
            else:
                self._known(target, self.points)
                kind = {"turn": "rotate", "move": "translate", "size": "scale"}[what]
                curve = {} if target in steady else SOFT
                bones.setdefault(target, {})[kind] = [
                    {"time": time} | self._key(what, *value) | (curve if i + 1 < len(keys) else {})
                    for i, (time, *value) in enumerate(keys)]
        self.animations[name] = {"slots": slots, "bones": bones}

    def settle(self, name):
        """Lets an animation that always runs bring back to rest whatever only the others move.

        The game may cut an animation short, and what it moved then stays as it was.
        """
        hidden = {slot["name"]: slot.get("color", "ffffffff") for slot in self.slots}
        always = self.animations[name]
        for other in self.animations.values():
            for slot in other["slots"]:
                always["slots"].setdefault(slot, {"color": [{"color": hidden[slot]}]})
            for bone, kinds in other["bones"].items():
                for kind in kinds:
                    always["bones"].setdefault(bone, {}).setdefault(kind, [{}])

    def _known(self, name, names):
        if name not in names:
            raise ValueError(f"{self.name} has no {name}")

    def _key(self, what, first, second=None):
        if what == "turn":
            return {"angle": -first}
        if what == "move":
            return {"x": self._length(first), "y": self._length(-second)}
        return {"x": first, "y": first if second is None else second}

    def _length(self, value):
        return round(value * self.scale, 2)

    def skeleton(self):
        skin = {slot: {part["picture"]: part["region"]} for slot, part in self.attachments.items()}
        return {"skeleton": {}, "bones": self.bones, "slots": self.slots,
                "skins": [{"name": "default", "attachments": skin}], "animations": self.animations}
