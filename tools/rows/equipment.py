#!/usr/bin/env python3
"""The equipment of every step, colour and slot, and the cost of refining it."""

from table import Table

HP, ATK, DEF, MDF = 0, 1, 2, 3
SILVER = (1, 1)
GOD_COLOUR = 5

# Slot: its attribute, how much of it weighs as much as one attack, and the attribute as it is shown.
SLOTS = [(ATK, 1, "攻击"), (DEF, 1, "防御"), (MDF, 1, "法抗"), (HP, 62 / 15, "气血")]

# By step: the set's name in each colour, white to orange, and what its bracers, armour, trousers and boots are called.
STEPS = [
    (["粗麻", "细葛", "青衿", "墨竹", "鹤归"], ["护腕", "短褐", "束裤", "草履"]),
    (["藤编", "棕丝", "听泉", "紫藤", "松涛"], ["护腕", "蓑衣", "绑腿", "芒鞋"]),
    (["鹿皮", "獾绒", "寒鸦", "暮云", "白虹"], ["袖箍", "猎装", "长裤", "短靴"]),
    (["素缎", "云锦", "沧浪", "绛霄", "燕然"], ["缚臂", "锦袍", "锦裤", "云履"]),
    (["熟铁", "青铜", "流泉", "玄犀", "破军"], ["护臂", "札甲", "胫甲", "战靴"]),
    (["寒铁", "碧鳞", "霜天", "紫电", "凌烟"], ["护臂", "胸甲", "腿甲", "踏雪靴"]),
    (["犀革", "蛟皮", "沉渊", "幽昙", "扶摇"], ["臂鞲", "软甲", "甲裙", "踏浪靴"]),
    (["赤铜", "松烟", "潮生", "雷泽", "烛龙"], ["臂甲", "重铠", "膝甲", "踏火靴"]),
    (["陨铁", "碧落", "星汉", "紫微", "九曜"], ["臂甲", "天衣", "战裳", "追星靴"]),
    (["玄黄", "长生", "太清", "鸿蒙", "无极"], ["神护", "神铠", "神裳", "神靴"]),
]

FIRST_BASE = 15.2
COLOUR_GROWTH = 1.5
STEP_GROWTH = 1.35
REFINED = 3.7  # attack that each level of refining adds, whatever the piece

DRAWINGS = ["gloves", "robe", "trousers", "boots"]  # by slot, each with ten steps
PALETTES = ["white", "green", "blue", "purple", "orange"]

GOD_ITEMS = [40, 100, 180, 290, 430, 610, 840, 1130, 1490, 1940]  # that a divine piece of each step has taken in all

# Silver for each of the first levels of refining; from then on it grows by the same factor.
FIRST_COSTS = [375, 450, 525, 750, 1125, 1500, 2250, 3750, 6000, 7500, 9000, 11250, 15000, 18750, 22500, 26250, 27318, 28430]
COST_GROWTH = 1.06
LEVELS = 120


def tid(step, colour, slot):
    return 180000 + step * 100 + colour * 10 + slot


def make_pieces():
    pieces = Table("EquipmentConfig")
    for step, (sets, parts) in enumerate(STEPS, 1):
        for colour, name in enumerate(sets, 1):
            for slot, (attribute, weight, label) in enumerate(SLOTS, 1):
                base = int(FIRST_BASE * weight * COLOUR_GROWTH ** (colour - 1) * STEP_GROWTH ** (step - 1))
                god = colour == GOD_COLOUR
                # A divine piece looks up to the next step, all others to the divine one of their own.
                target = step + 1 if god else step
                pieces.put(
                    tid(step, colour, slot),
                    name + parts[slot - 1],
                    f"{label}+{base}",
                    tid(target, GOD_COLOUR, slot) if target <= len(STEPS) else 0,
                    slot,
                    colour,
                    step,
                    [(*SILVER, 800 * step * 2 ** (colour - 1))],
                    GOD_ITEMS[step - 1] if god else 0,
                    0,
                    int(god),
                    5 if god else 0,
                    [(2, attribute, base)],
                    round(10000 * REFINED * round(weight) / base),
                    icon=str(tid(step, colour, slot)),
                    look=f"{DRAWINGS[slot - 1]}-{step} {PALETTES[colour - 1]}",
                )
    pieces.save()


def make_refining():
    costs = [*map(float, FIRST_COSTS)]
    while len(costs) < LEVELS:
        costs.append(costs[-1] * COST_GROWTH)
    levels = Table("EquipmentLvConfig")
    for slot in range(1, len(SLOTS) + 1):
        total = 0
        for level, cost in enumerate(map(round, costs), 1):
            total += cost
            levels.put(slot * 1000 + level, [(*SILVER, cost)], [(*SILVER, total)])
    levels.save()


make_pieces()
make_refining()
