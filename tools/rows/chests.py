#!/usr/bin/env python3
"""The award chests of every realm, from the second realm's gold chest on; those before are written by hand."""

from table import Table

REALMS = "炼气 筑基 凝液 结丹 元婴 化神 合道 大乘 登仙".split()
QUALITIES = "青铜 白银 黄金 钻石".split()
SILVER = (90000, 138000, 237000, 570000)  # of the second realm, by quality
FIRE = (330, 446, 790, 1720)
HOURS = (6, 8, 10, 12)
GOLD = (100, 150, 230, 420)

table = Table("CultivatedChestConfig")
for realm, realm_name in enumerate(REALMS, 1):
    growth = (2 * realm - 1) / 3
    for quality, quality_name in enumerate(QUALITIES, 1):
        key = 1000 + 10 * (realm - 1) + quality
        if key <= 1012:
            continue
        silver = round(SILVER[quality - 1] * growth)
        fire = round(FIRE[quality - 1] * growth)
        table.put(
            id=key,
            name=f"{realm_name}{quality_name}宝箱",
            quality=quality,
            need_time=3600 * (HOURS[quality - 1] + realm - 2),
            cost_gold=round(GOLD[quality - 1] * (0.8 + 0.1 * realm), -1),
            silver_award=(silver, silver * 3 // 2),
            soul_fire_award=(fire, fire * 3 // 2),
            drop3=(7, 10993 + quality, 0),
            drop4=(7, 10998, 0),
            act_content_id=(900501, 900601),
        )
table.save()
