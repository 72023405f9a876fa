#!/usr/bin/env python3
"""Rounds, rank awards and levies of the four fairy lands."""

from table import Table

LANDS = range(1, 5)
LEVELS = range(1, 6)
ROUNDS = range(0, 51)

CURRENCY, PLAYER, ITEM, OTHER = 1, 6, 7, 11
DH_EXP = 104

# What a land holds in a round.
STOCK = {1: 15000000, 2: 15000000, 3: 3000000, 4: 750000}

# Rank band, name, quality, picture, experience of the realm, items for players with a grown castle.
AWARDS = [
    ([1], "问鼎奖", 6, "10023", 6500, 30),
    ([2], "巅峰奖", 5, "10022", 5000, 25),
    ([3], "睥睨奖", 5, "11031", 4000, 23),
    ([4, 5], "傲视奖", 4, "11030", 3500, 20),
    ([6, 10], "精锐奖", 4, "10003", 3000, 18),
    ([11, 20], "勇士奖", 4, "10003", 2700, 16),
    ([21, 50], "拼搏奖", 3, "10003", 2400, 15),
    ([51, 100], "奋进奖", 3, "10003", 2300, 14),
    ([101, 300], "参与奖", 2, "10003", 2100, 12),
    ([301, 1000], "参与奖", 2, "10003", 2000, 10),
]
AWARD_ITEM = 10148
# By kind of ranking: attackers, defenders, leagues. Whoever holds a land has more to lose.
KIND_PERCENT = {1: 100, 2: 110, 3: 60}
LAND_PERCENT = {1: 100, 2: 100, 3: 120, 4: 140}

# Rank band, items, fifteenths of the first rank's goods, ten-thousandths of its price.
LEVIES = [
    ([1], 20, 15, 10000),
    ([2], 16, 12, 9840),
    ([3], 14, 10, 9340),
    ([4, 5], 11, 8, 8225),
    ([6, 10], 8, 6, 6785),
    ([11, 25], 7, 5, 6225),
    ([0], 5, 4, 5470),
]
# Item, goods and price of the first rank at a land's first level; each further level gives a fifth more.
LEVY_OF_LAND = {
    1: (32032, (CURRENCY, 6, 735), 300),
    2: (32022, (ITEM, 10101, 1320), 400),
    3: (32012, (CURRENCY, 12, 450), 600),
    4: (32032, (ITEM, 10077, 30), 300),
}


def rounds():
    table = Table("WorldFairyLandRoundConfig")
    for number in ROUNDS:
        for land in LANDS:
            table.put(number * 10 + land, 30000 + 4 * max(0, number - 1) + land, 9990000, STOCK[land])
    table.save()


def awards():
    table = Table("WorldFairyLandAwardConfig")
    for tier, (band, name, quality, icon, experience, items) in enumerate(AWARDS, 1):
        for kind, kind_percent in KIND_PERCENT.items():
            for land, land_percent in LAND_PERCENT.items():
                percent = kind_percent * land_percent
                table.put(
                    tier * 100 + (kind - 1) * 10 + land, band, name, quality, icon,
                    [[PLAYER, DH_EXP, experience * percent // 500000 * 50]],
                    [[ITEM, AWARD_ITEM, items * percent // 10000]],
                )
    table.save()


def levies():
    table = Table("WorldFairyLandLevyConfig")
    for tier, (band, items, share, price_share) in enumerate(LEVIES, 1):
        for land, (item, (kind, goods, first), price) in LEVY_OF_LAND.items():
            for level in LEVELS:
                growth = 4 + level  # fifths
                top = first * growth // 75 * 15
                table.put(
                    tier * 1000 + level * 10 + land, band,
                    [[ITEM, item, items * growth // 5], [kind, goods, top * share // 15]],
                    [[OTHER, 0, (price * price_share + 5000) // 10000]],
                )
    table.save()


rounds()
awards()
levies()
