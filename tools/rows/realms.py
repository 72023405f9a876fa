#!/usr/bin/env python3
"""The player's realms, from the fourth rank on: five ranks to a realm, nine realms. The first three are written in the
table."""

from collections import defaultdict

from foes import TITLES, figures
from table import Table

# Name, quality of the name's colour, and what the player feels at each rank.
REALMS = [
    ("炼气", 1, [
        "", "", "",
        "一呼一吸之间，听得见草在长。",
        "气满周身，下雨天走路，衣裳只湿一半。",
    ]),
    ("筑基", 2, [
        "根基已稳，风来雨来，坐着便好。",
        "脚下像生了根，山路再陡也站得直。",
        "夜里打坐，月光会挪过来一点。",
        "心里的杂草拔完了，空出一块地，种什么都行。",
        "地基打好了，上头盖几层，看你高兴。",
    ]),
    ("凝液", 2, [
        "灵气化作溪水，在百脉里叮咚作响。",
        "溪水漫过石头，石头也不恼。",
        "掌心托住一滴水，水里有整座山。",
        "百脉成河，偶尔有鱼。",
        "潮起潮落都在身上，出门不必看天。",
    ]),
    ("结丹", 3, [
        "一粒金丹日夜自转，梦里都有微光。",
        "丹转一圈，白头发少一根。",
        "夜路不用提灯，自己就是灯。",
        "丹火温着一壶茶，谁来都是热的。",
        "金丹圆得没有一道缝，愁也钻不进去。",
    ]),
    ("元婴", 3, [
        "丹破婴生，心里多了一个小小的你。",
        "小小的你学会了走路，专往有花的地方去。",
        "你打坐，他读书，谁也不吵谁。",
        "他替你记着小时候的事，连糖的味道也记得。",
        "两个你对坐下棋，总是和局。",
    ]),
    ("化神", 4, [
        "神游千里，归来时茶还温着。",
        "念头一动，人已在云上，鞋还在门口。",
        "看过四海的雨，还是青崖的好听。",
        "山川的名字，你念一遍，它应一声。",
        "一念到天边，一念又回到灶前。",
    ]),
    ("合道", 4, [
        "看山时山也看你，谁也不先移开眼。",
        "走在风里，分不清是风走，还是你走。",
        "花开不由你，花开时你都知道。",
        "说出口的话越来越少，听懂的越来越多。",
        "路走到尽头，才发现自己就是路。",
    ]),
    ("大乘", 5, [
        "天地借你一口气，你还它一场好雨。",
        "雷落下来之前，先在你头顶上问个路。",
        "肩上落了一只鸟，你站了一季没舍得动。",
        "渡过的人多了，忘了自己还没过河。",
        "万事俱足，只差一声告别，你迟迟没说。",
    ]),
    ("登仙", 5, [
        "云上有座空位，椅背上写着你的名字。",
        "仙人来请过三回，你说菜还没收完。",
        "星星落在院里，你扫到一旁，留着照夜路。",
        "天门开着，那头吹来的风里有故人的笑声。",
        "上头是天，下头是家，你坐在门槛上，两边都看得见。",
    ]),
]  # fmt: skip
RANKS = ["入门", "初成", "小成", "大成", "圆满"]
WRITTEN = 3

GOLD, SILVER, SEYEN = (1, 0), (1, 1), (1, 2)
ITEM, SCROLL, RARE_SCROLL = 7, 10207, 10208
FIGHT = 2
ATK, DEF, MDF, HP, FIRST_MOVE, CRITICAL, BLOCK = 1, 2, 3, 0, 4, 5, 8
EXPERIENCE, EVERY_RACE = (6, 104), 5
BREACH_OF, LEVEL_OF = 103, 104  # conditions: so many companions with that breakthrough, with that level
COMPANIONS, TAVERN, MYSTERY_SHOP, TRAVEL, MAIL = 99, 8, 94, 21, 3

# What opens with a rank, besides breakthroughs of companions.
OPENED = {
    2100: [(MAIL, "可给道友写信"), (MYSTERY_SHOP, "可筛选二阶侍从")],
    3100: [(TRAVEL, "游历第2层开启")],
    4100: [(MYSTERY_SHOP, "可筛选三阶侍从")],
    5100: [(TRAVEL, "游历第3层开启")],
    6100: [(MYSTERY_SHOP, "可筛选四阶侍从")],
}
# The ranks in which the tavern offers the companions of each tier.
TIERS = {"1": (1400, 1500), "2": (2100, 3500), "3": (4100, 5500), "4": (6100, 9500)}
BREACHES = ["", "绿", "绿+1", "绿+2", "蓝", "蓝+1", "蓝+2", "蓝+3", "紫", "紫+1", "紫+2", "紫+3", "紫+4", "橙", "橙+1", "橙+2"]

table = Table("DhConfig")
ranks = [1000 * realm + 100 * slot for realm in range(1, len(REALMS) + 1) for slot in range(1, 6)]


def recruits():
    """The companions whom the first ranks don't offer, common ones first, spread evenly over their tier's ranks."""
    offered = "".join(cells["att_recruit"] for cells in table.records()[:WRITTEN])
    found = defaultdict(list)
    for tier, (first, last) in TIERS.items():
        waiting = [figure for figure in TITLES if figures[figure]["gradation"] == tier and str(figure) not in offered]
        waiting.sort(key=lambda figure: figures[figure]["rarity"])
        open_ranks = [rank for rank in ranks if first <= rank <= last]
        for i, figure in enumerate(waiting):
            found[open_ranks[i * len(open_ranks) // len(waiting)]].append(figure)
    return found


def fight(number):
    """Attributes of the player at the n-th rank, counted from 0."""
    late = max(0, number - 2) ** 2
    attack = 80 + 50 * number + 8 * late
    chance = 250 * min(number, 2) + 50 * max(0, number - 2)
    values = {
        ATK: attack, DEF: attack, MDF: attack, HP: 300 + 210 * number + 34 * late,
        FIRST_MOVE: 35 * number, CRITICAL: chance, BLOCK: chance,
    }
    return [(FIGHT, attribute, value) for attribute, value in values.items()]


def races(number):
    """Ranks 2 to 5 of a realm strengthen one race each, the first strengthens all. Gives the sums and the step."""
    sums = {kin: 0 for kin in range(1, 5)}
    for n in range(1, number + 1):
        for kin in [n % 5] if n % 5 else sums:
            sums[kin] += 100
    return list(sums.items()), [(number % 5 or EVERY_RACE, 100)]


def trials(realm):
    """What the companions must have reached before a new realm. All of it can be done in the one below."""
    if realm == 2:
        return [(LEVEL_OF, 30, 5)]
    return [(LEVEL_OF, 20 * realm - 10, 5), (BREACH_OF, 2 * realm - 3, 3)]


def told(trial):
    kind, reached, count = trial
    amount = "零一二三四五"[count]
    return f"{amount}位侍从达到{reached}级" if kind == LEVEL_OF else f"{amount}位侍从突破至{BREACHES[reached]}"


def shown(companions):
    names = [figures[companion]["name"] for companion in companions]
    return "可招募" + "、".join(names[:2]) + (f"等{len(names)}位侍从" if len(names) > 2 else "")


breakthroughs = {int(cells["dh_limit"]) for cells in Table("BreachConfig").records()}
tavern = recruits()
for number, rank in enumerate(ranks):
    if number < WRITTEN:
        continue
    realm, slot = divmod(rank // 100, 10)
    name, quality, feelings = REALMS[realm - 1]
    new_realm = slot == 1
    wealth = 15000 + 5000 * number
    gift = {2: (ITEM, SCROLL, 30), 4: (ITEM, SCROLL, 15), 5: (ITEM, RARE_SCROLL, 20)}.get(slot, (*SILVER, wealth))
    opened = [*OPENED.get(rank, []), (TAVERN, shown(tavern[rank]))]
    if rank in breakthroughs:
        opened.append((COMPANIONS, "侍从可再次突破"))
    ask = trials(realm) if new_realm else []
    sums, step = races(number)
    growth = 15 + 2 * number
    table.put(
        rank, ranks[number + 1] if number + 1 < len(ranks) else 0, name + RANKS[slot - 1], quality,
        f"font_z{88 + number}", f"font_dx{realm:02}", 2500 + 500 * realm,
        up_award=[gift, (*GOLD, 50 * realm), (*SEYEN, wealth)], show_award=1,
        award_icon=f"gameres/icon/dh_award/{3 if gift[0] == ITEM else 1}.png",
        des_content=feelings[slot - 1], ex_cdn_des="侍从们还没跟上，先带他们练练再来。" if ask else "",
        ex_cdn_des2="\n".join(map(told, ask)), func_list=opened,
        level_icon=f"gameres/icon/dh/{rank}.png", att_recruit=tavern[rank],
        up_cdn=[(*EXPERIENCE, 400 * number * (number + 1))], ex_cdn=ask, worship=[(*SILVER, 80000 + 10000 * number)],
        xunxing_accu=sums, xunxing_add=step, attr_accu=fight(number), ghost_param=10000 + 100 * number,
        shop_silver=30000 + 700 * growth, shop_seyen=10000 + 4200 * growth,
    )
table.save()
