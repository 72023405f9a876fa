#!/usr/bin/env python3
"""Packs that activities sell, for money or for gold: their contents and top-up products, from packs.csv."""

import csv
import pathlib

from table import Table

FOR_MONEY, FOR_GOLD = 9, 15  # kinds of contents
GIFT_PACK = 4  # kind of top-up products
SHOP = (17, 1)
PICTURES = ((6, 101, 201), (30, 102, 201), (50, 103, 202), (98, 104, 202), (168, 105, 203), (328, 106, 203), (648, 107, 204))


def numbers(text):
    return [int(number) for number in text.split(":")]


activities = Table("ActivityConfig")
contents = Table("ActivityContentConfig")
products = Table("RechargeConfig")
sold = {}
with open(pathlib.Path(__file__).with_suffix(".csv"), encoding="utf-8", newline="") as file:
    for pack in csv.DictReader(file):
        key, product = int(pack["content"]), int(pack["product"] or 0)
        siblings = sold.setdefault(pack["activity"], [])
        siblings.append(key)
        contents.put(
            id=key,
            activity_id=int(pack["activity"]),
            type=FOR_MONEY if product else FOR_GOLD,
            order=len(siblings),
            desc=pack["name"],
            value=[1],
            award=[numbers(reward) for reward in pack["rewards"].split()],
            param=[] if product else [numbers(pack["price"])],
            buy_limit=int(pack["times"]),
            buy_limit_type=int(pack["limit"]),
            discount=int(pack["discount"]),
            recharge_id=product,
            price=int(pack["former"]),
            Goto=SHOP,
            stat_type=1,
        )
        if not product:
            continue
        yuan = int(pack["price"])
        icon, icon2 = next(pictures for most, *pictures in PICTURES if yuan <= most)
        products.put(
            id=product,
            type=GIFT_PACK,
            rmb=yuan,
            vip_exp=10 * yuan,
            gold_desc=pack["name"],
            icon=str(icon),
            icon2=str(icon2),
            gift_id=[numbers(pack["gift"])] if pack["gift"] else [],
            plat_rechargeid=f"com.velmo.qztbag{yuan}",
        )
for activity, keys in sold.items():
    activities.put(int(activity), like=activities.rows[activity], content=keys)
for table in (activities, contents, products):
    table.save()
