"""Level files of the parts whose shape the game works out: a surface that becomes a body.

Others, with several pieces each, are written by hand in assets/levels/export.
"""
FOLDER = "assets/levels/export"
SIZE = 256

# What the catalogue calls them, and the size of what comes out of a picker at scale 1.
BEAMS = {"1-rect": (256, 256), "1-triangle": (256, 256), "1-left": (256, 256), "1-right": (256, 256),
         "1-middle": (256, 256), "1-middle2": (256, 256), "1-circle": (256, 256), "1-circle-ring": (256, 256),
         "1-half-circle-ring": (256, 128), "1-ellipse": (256, 160), "1-capsule": (256, 128),
         "1-rounded-cone": (256, 128), "gear": (256, 256), "object": (256, 256)}

# Connectors: size of the head that is seen when they are pinned, and of the whole thing when they lie loose.
CONNECTORS = {"pin": (44, 88), "arm": (44, 88), "camera": (72, 108), "fixed-pin": (72, 108), "motor": (72, 108),
              "motor-left": (72, 108), "motor-manual": (72, 108), "motor-swing": (72, 108), "piston": (72, 108),
              "touch": (72, 108), "tracer": (72, 108), "shake": (72, 108), "skin-pin": (44, 88)}


def body(kind, **shape):
    """A description that its catalogue row's material replaces in part."""
    fixture = {"density": 1.2, "friction": 0.3, "bounce": 0.2, "is_sensor": False, "category": 1, "mask": 65535,
               "group_index": 0, **shape}
    return {"object_type": kind, "fixtures": [fixture], "fixed_roation": False, "can_sleep": True, "linear_damping": 0,
            "angular_damping": 0, "angular_velocity": 0, "gravity_scale": 1, "linear_velocity": [0, 0]}


def sprite(name, width=SIZE, height=SIZE, **more):
    """Without a picture of its own: its material fills it."""
    return {"type": "sprite", "name": name, "res_path": "res://vantor/tags/area.png", "visible": True, "width": width,
            "height": height, "x": 0, "y": 0, "xScale": 1, "yScale": 1, "rotation": 0, "color": "#ffffff", **more}


def box(width, height):
    return {"box": {"x": 0, "y": 0, "halfWidth": width / 2, "halfHeight": height / 2}}


def level(*children):
    return {"layout": [{"type": "group", "name": "root", "children": children}]}


def recipe(maker):
    for name, (width, height) in BEAMS.items():
        beam = sprite("body", width, height, physic_properties=body("dynamic", **box(width, height)))
        maker.json(f"{FOLDER}/beams/{name}.json", level(beam))

    ruler = sprite("body", 320, 48, res_path="res://vantor/beams/ruler.png",
                   physic_properties=body("dynamic", density=0.8, category=2, **box(318, 46)))
    maker.json(f"{FOLDER}/beams/ruler.json", level(ruler))

    # The disc lies in the group that rolls.
    marble = {"type": "physic_group", "name": "body", "x": 0, "y": 0, "xScale": 1, "yScale": 1,
              "physic_properties": body("dynamic", radius=SIZE / 2), "children": [sprite("view")]}
    maker.json(f"{FOLDER}/beams/marble.json", level(marble))

    maker.json(f"{FOLDER}/beams/boundary.json", level(sprite("region", 1024, 768, color="#35aeff40")))

    # What pins over empty space hold on to. It touches nothing.
    origin = body("static", **box(16, 16))
    origin["fixtures"][0]["mask"] = 0
    maker.json(f"{FOLDER}/world_bounds.json", level(sprite("origin", 16, 16, visible=False, physic_properties=origin)))

    # The head is welded onto what it joins and touches nothing.
    for name, (head, loose) in CONNECTORS.items():
        picture = f"res://vantor/connectors/{name}"
        maker.json(f"{FOLDER}/connectors/{name}.json", level(
            sprite("body", loose, loose, res_path=f"{picture}.png"),
            sprite("view", head, head, res_path=f"{picture}-view.png",
                   physic_properties=body("dynamic", density=0.1, is_sensor=True, mask=0, **box(16, 16))),
            sprite("detector", head, head, physic_properties=body("dynamic", is_sensor=True, **box(head, head)))))
