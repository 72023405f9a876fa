#!/usr/bin/env python3
"""Goods of all shops: what is sold stands in shops.csv, prices follow from what it is worth. Purchases that belong to no
shop, and those that grow with the player's realm, are written in ShopConfig itself."""

import csv
import pathlib

from table import Table
from worth import FOR_A_GOLD, nice, worth_of_item

CURRENCIES = {
    "gold": (1, 11),
    "silver": (1, 1),
    "stone": (1, 4),
    "fire": (1, 6),
    "leaf": (1, 7),
    "crystal": (1, 13),
    "league": (11, 0),
    "balloon": (11, 3),
    "fishing": (11, 4),
}
LIMITS = {"": 0, "daily": 1, "forever": 2, "weekly": 5}
CAVES = range(1001, 1005)
VIP_LEVELS = 16
GIVEN_KEYS = {10021: 11003, 10190: 11008, 10278: 11009, 10020: 11011, 10001: 10006}  # other tables name them


shop = Table("ShopConfig")
page_column = shop.names.index("page")
by_hand = {"11001", "11002"}
shop.drop([key for key, row in shop.rows.items() if row[page_column] != "0" and key not in by_hand])

with open(pathlib.Path(__file__).with_suffix(".csv"), encoding="utf-8", newline="") as file:
    goods = list(csv.DictReader(file))
keys = {page: 10000 + 1000 * page for page in range(1, 11)} | {page: 21000 + 100 * (page - 1001) for page in CAVES}
for order, entry in enumerate(goods, 10):
    page, item, count, off = (int(entry[name]) for name in ("page", "goods", "count", "off"))
    key = GIVEN_KEYS.get(item) if page == 1 else None
    while key is None:
        keys[page] += 1
        if str(keys[page]) not in shop.rows and keys[page] not in GIVEN_KEYS.values():
            key = keys[page]
    currency = CURRENCIES[entry["currency"]]
    price = worth_of_item(item) * count * FOR_A_GOLD[currency]
    times = int(entry["times"] or 0)
    needs = dict([entry["needs"].split("=")]) if entry["needs"] else {}
    # Honoured guests may buy more of what is rationed by the day in the common shop.
    more = [(vip, vip // 3) for vip in range(VIP_LEVELS)] if page == 1 and entry["limit"] == "daily" else []
    shop.put(
        id=key,
        page=page,
        sub_page=int(entry["tab"] or 0),
        item_id=item,
        num=count,
        price=[(*currency, nice(price))],
        discount_price=[(*currency, nice(price * (100 - off) / 100))],
        reset_type=LIMITS[entry["limit"]],
        person_times=times,
        vip_add_times=more,
        recommend_type=int(entry["flag"] or 0),
        order=order,
        is_use=1,
        batch_buy=int(times != 1),
        **{column: int(value) for column, value in needs.items()},
    )
shop.save()
