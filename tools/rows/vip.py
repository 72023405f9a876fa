#!/usr/bin/env python3
"""Makes VipConfig: what each level grants, its gift, and the lines that tell what is new."""

import re

from table import Table

LEVELS = range(16)
EXP = (100, 300, 800, 2000, 4000, 8000, 15000, 25000, 40000, 60000, 90000, 130000, 180000, 250000, 350000, 500000)

# Kind and id, the line of a level that grants more than the one before, and the value at each level. Queues are those
# beyond the first: {1} counts it too.
PRIVILEGES = (
    ((4, 1), None, (21600,) * 16),
    ((1, 3), "关卡快速战斗次数增加至{}次", (2, 3, 3, 4, 4, 5, 5, 6, 6, 7, 7, 8, 8, 9, 9, 10)),
    ((5, 1), "精英关卡重置次数增加至{}次", (1, 1, 1, 1, 2, 2, 2, 3, 3, 3, 4, 4, 4, 5, 5, 5)),
    ((6, 1), "三界六道购买次数增加至{}次", (1, 1, 2, 2, 2, 3, 3, 3, 4, 4, 4, 5, 5, 5, 6, 6)),
    ((7, 1), None, (3,) * 16),
    ((7, 2), None, (3,) * 16),
    ((4, 2), "神秘商店可使用刷新符刷新{}次", tuple(range(5, 53, 3))),
    ((4, 3), None, tuple(range(5, 53, 3))),
    ((8, 1), "#G建筑升级和榴仔学习免费加速{}分钟", (5, 5, 10, 10, 15, 15, 20, 20, 25, 25, 30, 30, 35, 40, 45, 60)),
    ((8, 2), None, (5, 5, 10, 10, 15, 15, 20, 20, 25, 25, 30, 30, 35, 40, 45, 60)),
    ((8, 3), "#G建筑队列增加至{1}个", (0, 1, 1, 1, 1, 1, 1, 1, 2, 2, 2, 2, 2, 3, 3, 3)),
    ((8, 4), "#G榴仔学习队列增加至{1}个", (0, 0, 1, 1, 1, 1, 1, 1, 1, 1, 2, 2, 2, 2, 2, 3)),
    ((8, 5), "下山历练队伍行进速度+{}%", (0, 10, 10, 10, 15, 15, 20, 20, 25, 25, 30, 30, 35, 40, 45, 50)),
    ((8, 6), "下山采集速度+{}%", (0, 0, 0, 10, 10, 15, 15, 20, 20, 25, 25, 30, 30, 35, 40, 50)),
    ((8, 7), None, (0, 0, 0, 10, 10, 10, 20, 20, 20, 30, 30, 30, 40, 40, 40, 50)),
    ((8, 8), "洞府资源产量+{}%", (0, 0, 0, 0, 0, 5, 5, 5, 10, 10, 10, 15, 15, 15, 20, 25)),
    ((8, 9), "仓库保护数量+{}%", (0, 0, 0, 0, 0, 0, 10, 10, 10, 20, 20, 20, 30, 30, 30, 40)),
)

# Goods of which higher levels may buy more, and the line that says so.
PURCHASES = (
    (992, "天梯赛购买次数增加至{}次"),
    (999, "段位赛购买次数增加至{}次"),
    (989, "阴兵借道每周购买次数增加至{}次"),
)

# What other tables and screens grant from a level on.
ALSO = {
    4: ("#G祈福可点第五炷香", "天梯赛可直接扫荡", "聚灵台可开启第7个席位"),
    5: ("#G随时可用三倍速战斗", "上古魔神可自动挑战", "山门礼物可一键全部开启"),
    6: ("聚灵台可开启第8个席位", "修炼宝匣可自动接着开启"),
    8: ("聚灵台可开启第9个席位",),
    10: ("聚灵台可开启第10个席位",),
}

FIRST_LINES = (
    (
        "#G建筑升级和榴仔学习免费加速5分钟", "每天可购买1次天梯赛次数", "每天可购买1次段位赛次数",
        "每天关卡可快速战斗2次", "每天精英关卡可重置1次", "每天六道轮回可购买1次挑战次数",
        "每天三界悬赏可购买1次挑战次数", "每周阴兵借道可购买1次重置次数",
        "神秘商店可使用刷新符刷新5次",
    ),
    (
        "#G建筑升级和榴仔学习免费加速5分钟", "#G开放第二个建筑队列", "天梯赛购买次数增加至2次",
        "段位赛购买次数增加至2次", "关卡快速战斗次数增加至3次", "神秘商店可使用刷新符刷新8次",
        "商店开放特权1级礼包购买权限", "下山历练队伍行进速度+10%",
    ),
    (
        "#G建筑升级和榴仔学习免费加速10分钟", "#G开启榴仔学习第二个队列", "三界六道购买次数增加至2次",
        "神秘商店可使用刷新符刷新11次", "商店开放特权2级礼包购买权限",
    ),
)

# Price of the gift and its best piece; silver and buns come with it.
GIFTS = (
    (1, (7, 10250, 1)), (38, (7, 10112, 1)), (58, (7, 10113, 10)), (88, (7, 10112, 2)),
    (128, (7, 10114, 10)), (168, (7, 10115, 10)), (198, (7, 10112, 3)), (298, (7, 10115, 25)),
    (398, (7, 10115, 20)), (498, (7, 10077, 150)), (598, (7, 10115, 60)), (798, (7, 10126, 200)),
    (998, (7, 10115, 100)), (1298, (7, 10077, 600)), (1598, (7, 10126, 600)), (1998, (7, 10115, 300)),
)


def limits_of(goods):
    """How often each level can buy them."""
    row = next(row for row in Table("ShopConfig").records() if row["id"] == str(goods))
    return [int(row["person_times"]) + int(more) for more in re.findall(r",(\d+)}", row["vip_add_times"])]


def lines_of(level, rising):
    if level < len(FIRST_LINES):
        return FIRST_LINES[level]
    risen = [line.format(values[level], values[level] + 1) for line, values in rising
             if line and values[level] > values[level - 1]]
    lines = [*ALSO.get(level, ()), *risen, f"商店开放特权{level}级礼包购买权限"]
    return sorted(lines, key=lambda line: not line.startswith("#G"))


def main():
    table = Table("VipConfig")
    rising = [(line, limits_of(goods)) for goods, line in PURCHASES] + [privilege[1:] for privilege in PRIVILEGES]
    for level in LEVELS:
        price, best = GIFTS[level]
        table.put(
            id=level,
            exp=EXP[level],
            prvge=[(*privilege, values[level]) for privilege, _, values in PRIVILEGES],
            gift=[best, (1, 1, 20000 * (1 + level) ** 2), (7, 10226, 1 + level)],
            price=price,
            ori_price=(50, 150, 230)[level] if level < 3 else round(price * 0.4) * 10,
            desc=lines_of(level, rising),
        )
    table.save()


if __name__ == "__main__":
    main()
