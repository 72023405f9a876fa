#!/usr/bin/env python3
"""Goods of all shops: what is sold stands in shops.csv, prices follow from what it is worth. What has an `event` is sold
while that runs. Purchases that belong to no shop, and those that grow with the player's realm, are written in ShopConfig
itself."""

import csv
import pathlib

from table import Table
from worth import FOR_A_GOLD, nice, worth_of_item

BY_HAND = ("11001", "11002")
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
COMMON_SHOP = 1
VIP_LEVELS = 16

events = {row["id"]: row for row in Table("ActivityConfig").records()}
shop = Table("ShopConfig")
shop.drop([row["id"] for row in shop.records() if row["page"] and row["id"] not in BY_HAND])
with open(pathlib.Path(__file__).with_suffix(".csv"), encoding="utf-8", newline="") as file:
    for order, goods in enumerate(csv.DictReader(file), 10):
        page, item, count, off = (int(goods[name]) for name in ("page", "goods", "count", "off"))
        currency = CURRENCIES[goods["currency"]]
        price = worth_of_item(item) * count * FOR_A_GOLD[currency]
        times = int(goods["times"] or 0)
        need, _, least = goods["needs"].partition("=")
        event = events.get(goods["event"], {})
        for_guests = page == COMMON_SHOP and goods["limit"] == "daily"  # honoured ones may buy more
        shop.put(
            id=int(goods["id"]),
            page=page,
            sub_page=int(goods["tab"] or 0),
            item_id=item,
            num=count,
            price=[(*currency, nice(price))],
            discount_price=[(*currency, nice(price * (100 - off) / 100))],
            reset_type=LIMITS[goods["limit"]],
            person_times=times,
            vip_add_times=[(vip, vip // 3) for vip in range(VIP_LEVELS)] if for_guests else [],
            type=event.get("time_type"),
            start_time=event.get("start_time"),
            end_time=event.get("end_time"),
            recommend_type=int(goods["flag"] or 0),
            order=order,
            show_vip=int(least) - 1 if need == "vip_lv" else None,  # what the next level opens
            is_use=1,
            batch_buy=int(times != 1),
            **{need: int(least)} if need else {},
        )
shop.save()
