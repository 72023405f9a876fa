#!/usr/bin/env python3
"""Levels of the technologies, along the rows of their two trees."""

import re

from curves import castle_price, castle_time, neat
from features import TECHNOLOGY, features
from table import Table

FIGHT, RESOURCE = 2, 20
HP, ATK, DEF, MDF = 0, 1, 2, 3
CRIT, CRIT_DAMAGE, CALM, BLOCK, DODGE, PIERCE, HIT = 5, 6, 7, 8, 9, 10, 11
BUILD, _, MARCH, HARVEST, GATHER, HEAL, SOLDIERS, _, REBIRTH = range(1, 10)
DESK = 8


def fight(name, what, percent, *attributes):
    """More of a fight attribute with every level."""
    effects = [[FIGHT, each, percent * 100] for each in attributes]
    return dict(name=name, what=what, percent=percent, add_attr_per=effects)


def develop(name, what, percent, *effects):
    """Faster or richer with every level; an effect is a kind and what it is for."""
    return dict(name=name, what=what, percent=percent, dev_attr=[[kind, of, percent * 100] for kind, of in effects])


TECHNOLOGIES = {
    1: fight("攻击符", "攻击", 5, ATK),
    2: fight("护体符", "防御", 5, DEF),
    3: fight("辟法符", "法抗", 5, MDF),
    4: fight("气血符", "气血", 5, HP),
    5: fight("会心符", "暴击", 1, CRIT),
    6: fight("裂空符", "暴伤", 2, CRIT_DAMAGE),
    7: fight("定心符", "抗暴", 1, CALM),
    8: fight("金钟符", "格挡", 1, BLOCK),
    9: fight("移形符", "闪避", 1, DODGE),
    10: fight("破甲符", "破挡", 1, PIERCE),
    11: fight("天眼符", "命中", 1, HIT),
    12: dict(name="撒豆成兵", learn="学习后，可召唤1阶符兵", grow="当前可召唤{level}阶符兵，每升1级高1阶", dev_attr=[[SOLDIERS, 0, 1]]),
    13: develop("回春符", "伤兵恢复速度", 10, (HEAL, 0)),
    14: fight("朱砂引", "气血", 3, HP),
    15: fight("同气符", "攻击", 5, ATK),
    16: fight("连城符", "防御与法抗", 5, DEF, MDF),
    17: fight("长生符", "气血", 8, HP),
    18: develop("聚灵符", "采集速度", 10, *((GATHER, resource) for resource in range(5))),
    19: develop("缩地符", "行军速度", 10, (MARCH, 0)),
    20: fight("太一符", "攻击、防御、法抗与气血", 10, ATK, DEF, MDF, HP),
    21: develop("点兵符", "行军速度", 10, (MARCH, 0)),
    22: develop("神行符", "行军速度", 5, (MARCH, 0)),
    101: develop("营造术", "建造速度", 2, (BUILD, 0)),
    102: develop("御风术", "行军速度", 1, (MARCH, 0)),
    103: develop("引泉术", "泉水产量", 4, (HARVEST, 1)),
    104: develop("养木术", "叶子产量", 4, (HARVEST, 2)),
    105: develop("育草术", "仙草产量", 4, (HARVEST, 3)),
    106: develop("凝晶术", "紫晶产量", 4, (HARVEST, 4)),
    107: develop("练兵术", "行军速度", 3, (MARCH, 0)),
    108: develop("疗愈术", "伤兵恢复速度", 3, (HEAL, 0)),
    109: develop("探银术", "银矿采集速度", 3, (GATHER, 0)),
    110: develop("采灵术", "泉水、叶子、仙草与紫晶采集速度", 3, *((GATHER, resource) for resource in range(1, 5))),
    111: fight("合气术", "气血", 1, HP),
    112: dict(name="轮回术·初转", learn="学习后，一阶侍从可以重修", grow="一阶侍从可以重修", dev_attr=[[REBIRTH, 0, 1]]),
    113: dict(name="轮回术·中转", learn="学习后，二阶侍从可以重修", grow="二阶侍从可以重修", dev_attr=[[REBIRTH, 0, 2]]),
    114: dict(name="轮回术·大转", learn="学习后，三阶侍从可以重修", grow="三阶侍从可以重修", dev_attr=[[REBIRTH, 0, 3]]),
}

# The desk's level that the first, and so on to the last, row of a tree asks for.
DESK_LEVELS = {1: [(1, 1), (3, 2), (12, 9), (21, 15), (28, 19), (52, 30)], 2: [(1, 1), (35, 30)]}
# Spring water, leaves and the rarer resources as parts of what the castle costs at the desk's level.
SHARES = {1: [(1, 0.058), (2, 0.242), (3, 0.00378), (4, 0.002)], 2: [(1, 0.242), (2, 0.058), (3, 0.00378), (4, 0.002)]}
FIRST_DESK = {1: 1, 2: 1, 3: 12, 4: 22}
# Steps of the first technology that were set by hand.
SET_BY_HAND = {
    100: dict(need_time=303),
    101: dict(need_time=1500),
    102: dict(need_time=4000),
    103: dict(need_time=10000),
    104: dict(need_time=21000),
    105: dict(need_time=26190, up_need_reource=[[RESOURCE, 1, 68930], [RESOURCE, 2, 289870], [RESOURCE, 3, 4520]]),
}


def desk_level(tree, row):
    points = DESK_LEVELS[tree]
    for (row1, level1), (row2, level2) in zip(points, points[1:]):
        if row <= row2:
            return level1 + (level2 - level1) * (row - row1) // (row2 - row1)


def cells(text):
    return [tuple(map(int, cell)) for cell in re.findall(r"(\d+),(\d+),(\d+)", text)]


def texts(technology, level, top):
    """What a level gives, in words."""
    if "what" not in technology:
        now, _, next_level = technology["grow"].format(level=level).partition("，")
        return technology["learn"] if level == 0 else f"{now}，{next_level}" if next_level and level < top else now
    what, percent = technology["what"], technology["percent"]
    if level == 0:
        return f"学习后，{what}+{percent}%"
    return f"当前{what}+{percent * level}%" + (f"，每升1级+{percent}%" if level < top else "，已臻圆满")


table = Table("SlgTechLvConfig")
rows = Table("SlgTechTreeConfig").rows.values()
tops = {technology: to for row in rows for text in row[1:] for technology, _, to in cells(text)}


def put(tree, technology, level, **step):
    told = TECHNOLOGIES[technology]
    effects = {
        column: [[kind, of, each * level] for kind, of, each in told[column]]
        for column in ("add_attr_per", "dev_attr")
        if column in told
    }
    key = technology * 100 + level
    words = dict(
        name=told["name"],
        desc=texts(told, level, tops[technology]),
        open_fun=features(TECHNOLOGY, technology, level),
        imgName=str(technology),
    )
    table.put(key, type=tree, **words, **effects, **(step | SET_BY_HAND.get(key, {})))


for tree in (1, 2):
    before = []
    for number, row in enumerate(rows, 1):
        for technology, first, last in cells(row[tree]):
            desk = desk_level(tree, number)
            for level in range(first, last):
                growth = 1 + 0.2 * (level - first)
                put(
                    tree, technology, level,
                    need_time=neat(castle_time(desk) * 0.27 * growth),
                    up_need_builds=[[DESK, desk]],
                    up_need_tech=[[needed, to] for needed, _, to in before] if level == first else [],
                    up_need_reource=[
                        [RESOURCE, resource, neat(castle_price(desk) * share * growth)]
                        for resource, share in SHARES[tree]
                        if desk >= FIRST_DESK[resource]
                    ],
                )
            if last == tops[technology]:
                put(tree, technology, last)
        before = cells(row[tree]) or before
table.save()
