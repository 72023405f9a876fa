#!/usr/bin/env python3
"""What follows from a companion's role, race, rarity and tier: its attributes, prices and breakthroughs. Name, reading,
role, race, rarity and tier are written in BaseAttendantConfig itself."""

from table import Table

HP, ATK, DEF, MDF = range(4)
FIGHT, GROWTH, SKILL = (2,), (5,), (4, 105)
SILVER, ITEM = (1, 1), 7

FIGHTER, MAGE, DEFENDER, HELPER, DOUBLE = range(1, 6)
# Of the aptitude, how much goes into each attribute.
SHARES = {
    FIGHTER: {ATK: 0.64, DEF: 0.38, MDF: 0.30, HP: 0.51},
    MAGE: {ATK: 0.61, DEF: 0.28, MDF: 0.41, HP: 0.52},
    DEFENDER: {ATK: 0.51, DEF: 0.58, MDF: 0.32, HP: 0.53},
    HELPER: {ATK: 0.50, DEF: 0.37, MDF: 0.42, HP: 0.56},
    DOUBLE: {ATK: 0.62, DEF: 0.34, MDF: 0.36, HP: 0.50},
}
MAIN = {FIGHTER: ATK, MAGE: ATK, DEFENDER: DEF, HELPER: MDF, DOUBLE: ATK}

LETTERS = ["", "A", "S", "SS"]
SOUL = [0, 120, 240, 400]
# Scrolls that recruit: item and amount by rarity, dearer from tier to tier.
PRICES = [None, (10206, 20), (10207, 30), (10208, 80)]
TIER_PRICE = [0, 1, 1.5, 2, 3]
BARRIER, WISHES, SIGN_IN = 8, 1035, 501
GIFTS = (2103, 2202)  # for signing in on the first days
WRITTEN = (2101, 2102, 2103)  # whose attributes stand in the table

TOP_BREACH = 17
# By breakthrough: white, green, blue, purple and orange, each with its steps.
QUALITIES = [1] + [2] * 3 + [3] * 4 + [4] * 5 + [5] * 5
LEVELS = [15, 35, 55] + [55 + 10 * n for n in range(1, 16)]
REALMS = [0, 0, 0, 2100, 2300, 3100, 3300, 4100, 4300, 5100, 5300, 6100, 6300, 7100, 7300, 8100, 8300, 0]
CARDS = [0, 1, 2, 3, 4, 6, 8, 10, 12, 15, 18, 21, 25, 30, 35, 40, 50]
MONEY = [2, 5, 15, 30, 50, 80, 120, 180, 250, 350, 500, 700, 900, 1200, 1500, 2000, 2500]  # in ten thousands
# Each race breaks through with two materials, which get finer with the steps made so far.
GRADES = [0, 1, 2, 3] + [4] * 4 + [5] * 5 + [6] * 4


def attributes(kind, companion, role, aptitude):
    """Two companions of one role lean a little to one side or the other."""
    lean = companion % 5 - 2
    shares = SHARES[role]
    values = {attribute: round(share * aptitude) for attribute, share in shares.items()}
    values[DEF] += lean
    values[MDF] -= lean
    if kind == FIGHT:
        values[HP] = round(values[HP] * 3.5)
    return [[*kind, attribute, values[attribute]] for attribute in (ATK, DEF, MDF, HP)]


def price(rarity, tier):
    item, amount = PRICES[rarity]
    return [[ITEM, item, round(amount * TIER_PRICE[tier])]]


def talents(companion, role, breach):
    """New skills at each new colour, soldiers at every third step, and attributes in between."""
    first_of_colour = breach > 0 and QUALITIES[breach] > QUALITIES[breach - 1]
    if first_of_colour:
        return [[*SKILL, companion * 100 + 10 * (QUALITIES[breach] - 1)]]
    if breach % 3 == 0:
        return []
    amount = round(3 * breach * (1 + breach / 10)) * 10
    more = [[*FIGHT, MAIN[role], amount]]
    return more + [[*FIGHT, HP, amount * 4]] if breach == TOP_BREACH else more


def cost(companion, race, breach):
    if breach == TOP_BREACH:
        return []
    grade = GRADES[breach]
    amount = 10 + 5 * (breach - GRADES.index(grade))
    material = 17000 + 100 * grade + 2 * race
    cards = [[ITEM, 10000 + companion, CARDS[breach]]] if CARDS[breach] else []
    return [[ITEM, material - 1, amount], [ITEM, material, amount], *cards, [*SILVER, MONEY[breach] * 10000]]


companions = Table("BaseAttendantConfig")
breaches = Table("BreachConfig")
for row in list(companions.rows.values()):
    cells = dict(zip(companions.names, row))
    if cells["can_recruit"] != "1":
        continue
    companion, role, race, rarity, tier = (int(cells[name]) for name in ("id", "type", "race", "rarity", "gradation"))
    aptitude = 70 + 10 * rarity + 5 * (tier - 1)
    made = {
        "ex_name": LETTERS[rarity],
        "inner_pellet_type": 2 if role == DEFENDER else 1,
        "breach_show": 1,
        "base_lv": 1,
        "star": 1,
        "star_max": 6,
        "skill": companion * 100,
        "icon": str(companion),
        "icon2": str(companion),
        "spine_ani": str(companion),
        "sound_normal": str(companion * 100 + 1),
        "sound_battle": companion * 100 + 2,
        "sound_die": companion * 100 + 3,
        "recruit_cost": price(rarity, tier),
        "card_param": [10000 + companion, SOUL[rarity]],
        "chip_id": 12000 + companion,
        "aptitude_id": 22000 + companion,
        "exchange": 4,
        "gain_type": [[SIGN_IN, 1, 5]] if companion in GIFTS else [[BARRIER, 1, 5], [WISHES, 1, 4]],
        "default_skin": companion,
        "add_avator": 80000 + companion,
        "add_bust": companion,
        "aptitude": aptitude,
        "soldier_param": 1000,
        "star_cost": [2, 5, 10, 15, 20, 30],
    }
    if companion not in WRITTEN:
        made["base_attr"] = attributes(FIGHT, companion, role, aptitude)
        made["apti_attr"] = attributes(GROWTH, companion, role, aptitude)
    companions.put(*row, **made)

    for breach, quality in enumerate(QUALITIES):
        step = breach - QUALITIES.index(quality)
        breaches.put(
            companion * 100 + breach,
            name=cells["name"] + (f"+{step}" if step else ""),
            quality=quality,
            att_lv=LEVELS[breach],
            soldier_param=100 + 100 * (breach // 3),
            soldier_add=100 if breach and breach % 3 == 0 else 0,
            value=1500 * breach,
            notice=0,
            dh_limit=REALMS[breach],
            consume=cost(companion, race, breach),
            ex_value=talents(companion, role, breach),
            att_id=companion,
            breach_lv=breach,
            reborn_cost=[0, 30, 50, 80, 100, 120][breach] if breach < 6 else 30 * breach - 30,
        )
companions.save()
breaches.save()
