#!/usr/bin/env python3
"""Goods of the two mystery shops: chips of every companion for soul fire, of every talisman for gold or star dust.
Those that were there first keep their prices and have the flag of an offer. What is rare is recommended."""

from table import Table
from worth import TALISMAN_CHIPS

CHIPS = 5
FIRE = {1: 50, 2: 75, 3: 125}  # for five chips of a companion, by rarity
FIRE_A_TIER = 25

DUST_FOR_GOLD = 5
CHIPS_BY_QUALITY = {1: 10, 2: 10, 3: 5, 4: 5, 5: 2}
ONLY_FOR_OWNERS = 5
OFFER, RARE = 1, 3  # kinds of `recommend_type`


def recommend(shop, things, last_offer):
    for key, row in list(shop.rows.items()):
        flag = RARE if row[shop.names.index("item_id")] in things else 0
        shop.put(key, like=row, recommend_type=OFFER if int(key) <= last_offer else flag)


shop = Table("SteryShopConfig")
shop.drop([key for key in shop.rows if int(key) > 110])
sold = {row["item_id"] for row in shop.records()}
key = 110
for companion in Table("BaseAttendantConfig").records():
    if companion["can_recruit"] != "1" or companion["chip_id"] in sold:
        continue
    key += 10
    price = FIRE[int(companion["rarity"])] + FIRE_A_TIER * (int(companion["gradation"]) - 1)
    shop.put(key, 3, 0, int(companion["chip_id"]), CHIPS, 1, 0, 1, [(1, 6, price)])
rare = [each for each in Table("BaseAttendantConfig").records() if each["rarity"] == "3"]
recommend(shop, {each["chip_id"] for each in rare}, 110)
shop.save()

shop = Table("SteryShopTalConfig")
talismans = Table("BaseTalismanConfig").records()
chips = {talisman["chip_id"] for talisman in talismans}
shop.drop([row["id"] for row in shop.records() if int(row["id"]) > 11 and row["item_id"] in chips])
key = 11
for talisman in talismans:
    quality = int(talisman["quality"])
    count = CHIPS_BY_QUALITY[quality]
    gold = TALISMAN_CHIPS[quality] * count
    for price in ((1, 11, gold), (1, 12, gold * DUST_FOR_GOLD)):
        key += 1
        shop.put(key, 21, 0, int(talisman["chip_id"]), count, int(quality == ONLY_FOR_OWNERS), 0, 1, [price])
rare = [each for each in talismans if int(each["quality"]) >= 5]
recommend(shop, {each["chip_id"] for each in rare}, 11)
shop.save()
