#!/usr/bin/env python3
"""The items that stand for each companion: its card, the chips that make one, and its jade. What is told of a companion
and of its chips stands in companion_items.csv."""

import csv
import pathlib

from table import Table

ITEM, COMPANION = 7, 8
BAG_COMPANIONS, BAG_GROWTH = 1, 2

CHIPS = [20, 30, 50]  # that make a card, by rarity
ANY_CHIPS = [10113, 10114, 10115]  # that stand in for a companion's own, by rarity

# A jade helps its companion to grow in the way of its race and role.
JADE_FROM = ["草木气里养了百年的玉", "地火口上烤不裂的玉", "寒泉底下捞起来的玉", "从山肚子里刨出来的玉"]
JADE_FOR = ["握着它练武，虎口不裂", "含着它念咒，不咬舌头", "贴身带着，挨打疼得轻些", "戴着它熬药，从不糊锅", "一手兵刃一手玉，两样都不耽误"]

RANDOM_SHOP, FRIENDS_WISH = 94, 1035
TO_THE_DRAWS = "{8,1,", "{1006,1,"  # where they are made, not where the companions' ranks stand

with open(pathlib.Path(__file__).with_suffix(".csv"), encoding="utf-8", newline="") as file:
    tales = {row["companion"]: row for row in csv.DictReader(file)}
items = Table("ItemConfig")

for companion in Table("BaseAttendantConfig").records():
    if companion["can_recruit"] != "1":
        continue
    key, name = int(companion["id"]), companion["name"]
    rarity, race, role = (int(companion[column]) - 1 for column in ("rarity", "race", "type"))
    tale = tales[companion["id"]]
    card, chip, jade = 10000 + key, 12000 + key, 22000 + key
    looks = {"type": 3, "color": rarity + 3, "precious": int(rarity == 2), "effect_ani": 5 if rarity == 2 else 0}
    items.put(
        card,
        name,
        f"{tale['card']}使用后{name}前来相随；结伴之后，突破时要用到它。",
        subtype=2,
        page=BAG_COMPANIONS,
        sort=52 - rarity,
        use_in_bag=1,
        gain_type=companion["gain_type"].replace(*TO_THE_DRAWS),
        related_tool=[chip],
        effect_param=[(COMPANION, key, 1)],
        icon=str(card),
        look=f"companion-card {key}",
        **looks,
    )
    items.put(
        chip,
        f"{name}碎片",
        f"{tale['chip']}集齐{CHIPS[rarity]}片可合成{name}；结伴之后再合成的，留着突破用。",
        subtype=3,
        page=BAG_COMPANIONS,
        sort=62 - rarity,
        usebatch=1,
        gain_type=[(RANDOM_SHOP, 1, 4), (FRIENDS_WISH, 1, 4)],
        related_tool=[ANY_CHIPS[rarity]],
        chip_compose=[(ITEM, card, 1), CHIPS[rarity]],
        show_merge=1,
        icon=str(chip),
        look=f"companion-shard {key}",
        **looks,
    )
    items.put(
        jade,
        f"{name}灵玉",
        f"{JADE_FROM[race]}。{JADE_FOR[role]}。用来提升{name}的资质。",
        subtype=0,
        page=BAG_GROWTH,
        sort=72 - rarity,
        icon=str(jade),
        look=f"companion-jade {key}",
        **looks | {"type": 4},
    )

items.save()
