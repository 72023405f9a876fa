#!/usr/bin/env python3
"""Levels of the home city's buildings."""

from curves import between, castle_price, castle_time, neat, spoken
from features import BUILDING, features
from table import Table

TOP = 30
CASTLE, BLACKSMITH, WAREHOUSE, SPRING, TREE, GRASS, CRYSTAL, DESK, TRAINING = range(1, 10)
RESOURCE = 20
# What a level gives.
SOLDIERS, EQUIPMENT, YIELD, STORE, PROTECTED, CAPACITY, UNLOCKED, EXPERIENCE = range(1, 9)

NAMES = {
    CASTLE: "洞府", BLACKSMITH: "铁匠铺", WAREHOUSE: "仓库", SPRING: "仙泉", TREE: "大树",
    GRASS: "仙草", CRYSTAL: "紫晶矿", DESK: "符台", TRAINING: "聚灵台",
}
PICTURES = {
    CASTLE: "dongfu", BLACKSMITH: "tiejiangpu", WAREHOUSE: "cangku", SPRING: "xianquan", TREE: "dashu",
    GRASS: "xiancao", CRYSTAL: "zijing", DESK: "futai", TRAINING: "julingtai",
}
# Of buildings with an output "01" stands for how full they are.
ANIMATIONS = {
    BLACKSMITH: "tiejiangpu", WAREHOUSE: "cangku", SPRING: "xianquan01", TREE: "dashu01",
    GRASS: "xiancao01", CRYSTAL: "zijing01", DESK: "tpm_shuzuo", TRAINING: "cangbaoge",
}

# The resource of an output building, what it is called, and its worth: how many units of spring water go for one.
OUTPUTS = {SPRING: (1, "泉水", 1), TREE: (2, "叶子", 1), GRASS: (3, "仙草", 4), CRYSTAL: (4, "紫晶", 10)}
# Castle levels at which buildings open, one after another.
OPENINGS = {
    SPRING: [1, 2, 5, 8, 11, 14],
    TREE: [1, 2, 5, 8, 11, 14],
    WAREHOUSE: [1],
    DESK: [1],
    TRAINING: [1],
    BLACKSMITH: [3],
    GRASS: [10, 12, 13, 16, 18, 20],
    CRYSTAL: [15, 17, 19, 21, 23, 25],
}
MEASURES = {GRASS: "片", CRYSTAL: "座"}

# What the castle asks for, level by level, before it grows.
ASKED_FOR = [TREE, SPRING, WAREHOUSE, DESK, BLACKSMITH, TRAINING]

# Aims of the power guide: at castle level 1, at the top, and how late they rise.
AIMS = [
    (24, 2700, 1.2),  # levels of companions
    (3, 75, 1.3),  # their stars
    (360, 54000, 1.7),  # their pellets
    (48, 2300, 1.1),  # levels of the equipment worn
    (80, 1100, 1.2),  # levels of talismans
    (6, 54, 1.2),  # their stars
    (1, 280, 1.3),  # charms learnt
    (489, 750, 1.1),  # aptitude
    (0, 180, 2.5),  # steps of divine equipment
]


def share(level):
    return (level - 1) / (TOP - 1)


def opened(level):
    """How many buildings of each kind stand open at a castle level."""
    counts = {kind: sum(at <= level for at in levels) for kind, levels in OPENINGS.items()}
    return {kind: count for kind, count in counts.items() if count}


def announced(level):
    """What a castle level opens, in words. What opens together comes in equal numbers."""
    kinds = [kind for kind, levels in OPENINGS.items() if level in levels]
    if not kinds:
        return ""
    count = opened(level)[kinds[0]]
    ordinal = f"第{count}{MEASURES.get(kinds[0], '个')}" if count > 1 else ""
    return f"，升至{level}级开启{ordinal}{'和'.join('泉水' if kind == SPRING else NAMES[kind] for kind in kinds)}"


def price(level, factor):
    """What a level costs to leave. Rare resources join in some levels after their buildings open."""
    base = castle_price(level) * factor
    shares = [(1, 1), (2, 1)] + [(3, 10)] * (level >= 12) + [(4, 40)] * (level >= 17)
    return [[RESOURCE, resource, neat(base / share)] for resource, share in shares]


PLATES = [118, 126, 138, 146, 168, 176]  # how high the name hangs over the castle's figures on the world map


def castle(level):
    counts = opened(level)
    order = [SPRING, TREE, WAREHOUSE, DESK, TRAINING, BLACKSMITH, GRASS, CRYSTAL]
    soldiers = 3000 + 500 * (level - 1)
    return dict(
        desc=f"符兵容量#G{soldiers}#{announced(level + 1)}。",
        map_imgName=f"slg_actor{101 + (level - 1) // 5}",
        map_name_pos=PLATES[(level - 1) // 5],
        up_need_builds=[[ASKED_FOR[(level - 2) % len(ASKED_FOR)], level]] if 1 < level < TOP else [],
        limit_param=[[SOLDIERS, 0, soldiers], *([UNLOCKED, kind, counts[kind]] for kind in order if kind in counts)],
        power_streng=[round(between(first, last, share(level), bend)) for first, last, bend in AIMS],
        open_fun=features(BUILDING, CASTLE, level),
    )


def blacksmith(level):
    highest = round(between(15, 120, share(level)))
    return dict(desc=f"装备最高可精炼至#G{highest}级#。", limit_param=[[EQUIPMENT, 0, highest]])


def warehouse(level):
    room = 40000 * 1.3 ** (level - 1)
    limits = []
    for kind in (PROTECTED, CAPACITY):
        for resource, _, worth in OUTPUTS.values():
            limits.append([kind, resource, neat(room / worth / (4 if kind == PROTECTED else 1))])
    return dict(desc=f"可存放泉水与叶子各#G{spoken(neat(room))}#，其中#G{spoken(neat(room / 4))}#不会被掠夺。", limit_param=limits)


def output(kind, level):
    resource, name, worth = OUTPUTS[kind]
    hourly = neat(1200 * 1.12 ** (level - 1) / worth)
    return dict(
        desc=f"每小时产出{name}#G{spoken(hourly)}#，最多积存#G{spoken(hourly * 10)}#。",
        limit_param=[[YIELD, resource, hourly], [STORE, resource, hourly * 10]],
    )


def desk(_):
    return dict(desc="台上朱砂愈浓，可研习的符咒术与仙灵术便愈精深。")


def training(level):
    experience = neat(60 * 1.18 ** (level - 1))
    return dict(desc=f"侍从修炼每分钟获得经验#G{experience}#。", limit_param=[[EXPERIENCE, 0, experience]])


ROWS = {
    CASTLE: castle,
    BLACKSMITH: blacksmith,
    WAREHOUSE: warehouse,
    DESK: desk,
    TRAINING: training,
    **{kind: lambda level, kind=kind: output(kind, level) for kind in OUTPUTS},
}

table = Table("SlgBuildLvConfig")
for kind, row in ROWS.items():
    # No building grows past the castle, and each costs a part of what the castle does.
    factor = 1.0 if kind == CASTLE else 0.5 if kind in OUTPUTS else 0.7
    for level in range(1, TOP + 1):
        cells = dict(
            name=NAMES[kind],
            imgName=PICTURES[kind],
            anmation=ANIMATIONS.get(kind) or f"dongfu{1 + (level - 1) // 5:02}",
            # The castle has a picture for each five levels; the others grow, but for who sits at the desk.
            scale=10000 if kind == CASTLE else 2200 if kind == DESK else 8000 + 120 * level,
            need_time=neat(castle_time(level) * factor) if level < TOP else 0,
            up_need_builds=[[CASTLE, level + 1]] if level < TOP else [],
            up_need_reource=price(level, factor) if level < TOP else [],
            build_prosperity=40 * level if kind == CASTLE else 10 * level,
        )
        table.put(kind * 100 + level, **(cells | row(level)))
table.save()
