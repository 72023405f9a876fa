#!/usr/bin/env python3
"""What all companions grow by: experience of levels, sub-stars and holes of inner pellets."""

from table import Table

HP, ATK, DEF, MDF = range(4)
FIGHT, ITEM = 2, 7
TOP_LEVEL = 200  # a whole number of pages of pellets, which open at every tenth level

levels = Table("ExpAttendantConfig")
total = int(levels.rows["16"][1])  # up to here they are written in the table
for level in range(17, TOP_LEVEL + 1):
    total += round((30000 + 5000 * (level - 17)) * min(8.0, 1.11 ** max(0, level - 85)))
    levels.put(level, total)
levels.save()

FIRST_STAR = {ATK: 43, HP: 151, DEF: 65, MDF: 65}
SUB_STARS = [ATK, HP, DEF, MDF, ATK, HP, DEF, MDF, ATK, HP]
stars = Table("AttendantSubStarConfig")
totals = dict.fromkeys(FIRST_STAR, 0)
for star in range(1, 7):
    stars.put(100 * star, [], *totals.values())
    for step, attribute in enumerate(SUB_STARS, 1):
        amount = round(FIRST_STAR[attribute] * 1.15 ** (star - 1))
        totals[attribute] += amount
        stars.put(100 * star + step, [[FIGHT, attribute, amount]], *totals.values())
stars.save()

HOLES = {ATK: 50, DEF: 50, MDF: 50, HP: 175}
LAYOUTS = {1: [ATK, DEF, MDF, HP], 2: [DEF, HP, MDF, ATK]}  # the second is for defenders
pellets = Table("AttInnerPelletConfig")
for layout, order in LAYOUTS.items():
    for hole in range(1, TOP_LEVEL // 2 + 1):
        attribute = order[(hole - 1) % 4]
        pellets.put(
            1000 * layout + hole,
            attr=[[FIGHT, attribute, HOLES[attribute]]],
            cost_gold=10,
            cost_pellet=[[ITEM, 32012, 1]],
            cost_safe=[[ITEM, 10127, 1]],
        )
pellets.save()
