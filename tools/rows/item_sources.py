#!/usr/bin/env python3
"""Where items come from, for the screen that tells it: the shops that sell them, the hard stages that drop them and the
items that can become them. Runs after the scripts that make items, stages and goods."""

import re

from table import Table

HARD_STAGE = "4"
HARD_STAGES = 27  # the way to a hard stage
MOST = 3  # stages that an item names, the first that open
CHOICE = ("9", "1")  # type and subtype of the items of which the player chooses what they become


def numbers(cell):
    """The lists within a list."""
    return [[int(number) for number in entry.split(",")] for entry in re.findall(r"\{([\d,]+)\}", cell)]


goods = {}
for entry in Table("ShopConfig").records():
    if entry["page"] not in ("", "0"):  # 0 is what other screens sell
        goods.setdefault(int(entry["item_id"]), []).append(int(entry["id"]))

stages = {}
for stage in Table("DungeonConfig").records():
    if stage["type"] == HARD_STAGE:
        for kind, item, _ in numbers(stage["award"]):
            if kind == 7:
                stages.setdefault(item, []).append(int(stage["id"]))

items = Table("ItemConfig")
choices = {}  # the items that can become one
for item in items.records():
    if (item["type"], item["subtype"]) == CHOICE:
        for kind, chosen, _ in numbers(item["effect_param"]):
            if kind == 7:
                choices.setdefault(chosen, []).append(int(item["tid"]))

for item in items.records():
    key = int(item["tid"])
    if key in choices:
        related = [tool for tools in numbers(item["related_tool"]) for tool in tools]
        related += [tool for tool in choices[key] if tool not in related]
        items.put(item["tid"], like=items.rows[item["tid"]], related_tool=related)
    others = [way for way in numbers(item["gain_type"]) if way[0] != HARD_STAGES]
    drops = [(HARD_STAGES, stage, 5) for stage in stages.get(key, [])[:MOST]]
    items.put(item["tid"], like=items.rows[item["tid"]], gain_type=drops + others, related_shop_id=goods.get(key))
items.save()
