#!/usr/bin/env python3
"""What drifts through the air over the areas of the world map: always, and as one enters them. Its node stands at the
middle of the screen's foot."""

import json
import pathlib

FOLDER = pathlib.Path(__file__).resolve().parents[2] / "res" / "particles" / "slg"
TOP = 1300  # above every screen
MIST = "mist"


def falling(picture, rate, speed, size, **more):
    life = [round(TOP * 0.9 / speed), round(TOP * 1.2 / speed)]
    return dict(
        picture=picture, rate=rate, at=[60, TOP], area=[800, 120], life=life, direction=[184, 200],
        speed=[round(speed * 0.9), round(speed * 1.2)], turn=[0, 360], spin=[-80, 80], size=size, fadeIn=0.04, fadeOut=0.15,
    ) | more  # fmt: skip


def rising(picture, rate, speed, size, **more):
    return dict(
        picture=picture, rate=rate, at=[0, 260], area=[700, 640], life=[5, 8], direction=[-16, 16],
        speed=[round(speed * 0.7), round(speed * 1.3)], size=size, growth=0.6, fadeIn=0.2, fadeOut=0.4,
    ) | more  # fmt: skip


# By area: the colour of its mist, and what flies there.
AREAS = {
    1: ("#FBF4E4", falling("leaf", 0.9, 70, [0.45, 0.8], colors=["#9DBF9B", "#7DB08E", "#F0BE86"])),
    2: ("#B9BCC6", rising("flame", 2.2, 26, [0.7, 1.3], colors=["#C9B4FF", "#A6E4F5"])),
    3: ("#E8CFB0", rising("flame", 5, 90, [0.3, 0.65], colors=["#E07A45", "#F7C98A", "#B5402C"])),
    4: ("#D6EBDF", rising("bubble", 2.6, 50, [0.3, 0.75], colors=["#FFFFFF", "#BFE3D3"], growth=1.3)),
    5: ("#CFE2EA", falling("bubble", 7, 75, [0.2, 0.42], colors=["#FFFFFF", "#DDEFF1"])),
    6: ("#F6DDD4", falling("petal", 2.8, 70, [0.5, 0.95])),
}


def mist(color, height, rate, speed, direction, size, opacity):
    """Banks that cross the screen, each at its height."""
    return dict(
        picture=MIST, colors=[color], rate=rate, at=[0, height], area=[760, 120], life=[10, 15],
        direction=[direction, direction], speed=speed, size=size, fadeIn=0.3, fadeOut=0.35, opacity=opacity,
    )  # fmt: skip


def write(area, moment, name, rules):
    path = FOLDER / f"area{area}" / moment / f"{name}.plist"
    path.parent.mkdir(parents=True, exist_ok=True)
    rules = rules | {"picture": f"gameres/particles/{rules['picture']}.png"}
    lines = (f"{json.dumps(key)}: {json.dumps(value)}" for key, value in rules.items())
    path.write_text("{" + ",\n ".join(lines) + "}\n", encoding="utf-8")


for key, (tint, air) in AREAS.items():
    write(key, "normal", "liz", air)
    write(key, "normal", "yun1", mist(tint, 270, 0.3, [14, 26], 90, [2.2, 3.2], 0.7))
    write(key, "normal", "yun2", mist(tint, 900, 0.24, [10, 20], -90, [2.2, 3.4], 0.65))
    write(key, "normal", "yun3", mist(tint, 560, 0.07, [18, 30], 90, [1.6, 2.4], 0.35))
    # The new area's air comes in a gust.
    gust = dict(length=1.6, rate=22, burst=10, at=[-260, 560], area=[500, 1200], life=[2, 3.6], direction=[60, 105])
    write(key, "change", "liz", air | gust | dict(speed=[160, 380], fadeIn=0.1, fadeOut=0.35))
    for name, height, side in ("yun1", 240, 90), ("yun2", 900, -90), ("yun3", 570, 90):
        bank = mist(tint, height, 5, [90, 220], side, [3, 4.6], 0.8)
        write(key, "change", name, bank | dict(length=1.2, burst=4, area=[700, 420], life=[2.2, 3.4]))
