"""What things are worth in gold, so that shops, packs and rewards fit together."""

import json

from table import Table

ASSETS, TOOL, RECOVER, OTHER, OTHER_2, RESOURCE = 1, 7, 9, 11, 12, 20
CHOICE = "9"  # the kind of items that are exchanged for one of several things
COMPANION_CHIP, TALISMAN_CHIP = ("3", "3"), ("3", "11")

# How many of it are worth a gold piece: currencies, vitality and mana, scores, resources of the home.
FOR_A_GOLD = {
    (ASSETS, 0): 1,
    (ASSETS, 1): 10000,
    (ASSETS, 2): 10000,
    (ASSETS, 4): 15,
    (ASSETS, 6): 10,
    (ASSETS, 7): 5,
    (ASSETS, 9): 15,
    (ASSETS, 10): 1,
    (ASSETS, 11): 1,
    (ASSETS, 12): 5,
    (ASSETS, 13): 5,
    (RECOVER, 0): 0.5,
    (RECOVER, 2): 2.5,
    (OTHER, 0): 10,
    (OTHER, 3): 10,
    (OTHER, 4): 10,
    (RESOURCE, 1): 1000,
    (RESOURCE, 2): 1000,
    (RESOURCE, 3): 800,
    (RESOURCE, 4): 500,
}

# Items that don't simply turn into what they hold.
ITEMS = {
    10001: 200,  # a new name
    10025: 30, 10026: 90,  # treasure maps
    10029: 15, 10032: 5, 10034: 2, 10036: 80, 10067: 25, 10112: 360,
    10077: 2, 10101: 0.2,
    10110: 38, 10111: 38,
    10113: 2, 10114: 4, 10115: 8,  # any companion's chip
    10125: 3, 10126: 12, 10127: 5, 10129: 60, 10131: 35, 10132: 150,
    10143: 5, 10144: 5, 10145: 5, 10146: 5, 10147: 5,
    10206: 1, 10207: 4, 10208: 10, 10209: 100,
    10226: 10, 10232: 150, 10233: 60, 10234: 800, 10250: 12,
    10301: 3, 10302: 25, 10303: 150, 10304: 3, 10305: 25, 10306: 150,
    10311: 5, 10312: 14, 10313: 26,
    21006: 20, 21007: 40, 21008: 80, 21009: 20, 21010: 40, 21011: 80,
    32012: 4,
}  # fmt: skip
SOULS = (7, 8, 9, 12, 20)  # of talismans, by star
MATERIALS = (0.3, 0.6, 1, 2, 4, 8, 15)  # for breakthroughs, by grade
CHIPS = {3: 1, 4: 2, 5: 4}  # of companions, by quality
TALISMAN_CHIPS = {1: 4, 2: 7, 3: 12, 4: 24, 5: 48}
LOOKS = 300  # portraits, frames, clothes: what remains

items = {int(row["tid"]): row for row in Table("ItemConfig").records()}


def triples(cell):
    return json.loads(cell.translate(str.maketrans("{}", "[]"))) if cell else []


def nice(price):
    """Two figures and then zeros."""
    step = 10 ** max(0, len(str(round(price))) - 2)
    return max(1, round(price / step) * step)


def worth(type, id, amount=1):
    if type != TOOL:
        return amount / FOR_A_GOLD[type, id]
    return amount * worth_of_item(id)


def worth_of_item(id):
    if id in ITEMS:
        return ITEMS[id]
    if 10164 <= id <= 10178:
        return SOULS[(id - 10164) % len(SOULS)]
    if 17000 < id < 17700:
        return MATERIALS[id // 100 % 10]
    row = items[id]
    kind = row["type"], row["subtype"]
    if kind == COMPANION_CHIP:
        return CHIPS[int(row["color"])]
    if kind == TALISMAN_CHIP:
        return TALISMAN_CHIPS[int(row["color"])]
    held = [worth(*thing) for thing in triples(row["effect_param"]) if thing[0] != OTHER_2]
    if not held:
        return LOOKS
    return max(held) if row["type"] == CHOICE else sum(held)
