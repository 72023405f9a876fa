#!/usr/bin/env python3
"""All fights against the computer: the stages of every mode, and the groups of enemies that wait in them.

A line tells of stages that follow one another. The main line is told by its chapters, the halls and the daily dungeons by
their own tables: whoever changes those runs this script again. The first four stages and seven groups are written in the
tables themselves."""

from bisect import bisect
from dataclasses import dataclass

from chapters import CHAPTERS
from curves import neat
from foes import TITLES, Groups, company, figures, power, race
from table import Table

MAIN, HALL, PLAIN, HARD, DAILY, GHOST, TOWER = range(1, 8)
NORMAL, ELITE, BOSS = 1, 2, 3
GOLD, SILVER, SEYEN, SOUL_FIRE = (1, 0), (1, 1), (1, 2), (1, 6)
ITEM = 7

stages = Table("DungeonConfig")
groups = Groups()


def put(stage, kind, strength, name, place, ground, **cells):
    """A stage; its enemies have the same id unless another is given."""
    usual = dict(
        dh_limit=1100, mana_cost=0, dup_limit=0, danmu=0, icon=0, chapter=0, monster_id=stage,
        commend_power=power(strength), times_limit=0, auto_back=0, belong=0, mon_type=NORMAL,
    )
    stages.put(stage, name, kind, desc=place, map_res=(str(ground), 170, 974), **usual | cells)


def named(text):
    """Names and figures that take turns in a text."""
    words = text.split()
    return [(name, int(figure)) for name, figure in zip(words[::2], words[1::2])]


def numbers(cell):
    return [int(each) for each in cell.strip("{}").split(",")]


# The main line.

WRITTEN_STAGES, WRITTEN_GROUPS = 4, 7
PELLET, FIRST_PELLETS = 32012, 8  # the stage after which a guide explains what to do with them
LATE = 560  # from here on the road is steeper and steeper, and companions want for their own shards
FIGURINES = {ELITE: (ITEM, 10114, 15), BOSS: (ITEM, 10115, 30)}
NUMERALS = "零一二三四五六七八九十"
# What moves over the map of a chapter, by area.
ANIMALS = {1: ["dungeon_xianhe", "dungeon_hudie"], 4: ["dungeon_xianhe"], 6: ["dungeon_hudie"], 7: ["dungeon_xianhe"]}
DRIFT = {1: "luoye", 2: "guihuo", 3: "huoxing", 4: "xuehua", 5: "qipao", 6: "huaban", 7: "yunxu"}


def spoken(number):
    """29 as 二十九."""
    tens, ones = divmod(number, 10)
    return ("" if tens < 2 else NUMERALS[tens]) + ("十" if tens else "") + (NUMERALS[ones] if ones else "")


def waiting(chapter):
    """Who waits at each place of a chapter: rank, name, figure, and who comes along."""
    places = chapter.places.split()
    troops = named(chapter.troops)
    elites = chapter.elites.split()
    seats = {round(len(places) * i / (len(elites) + 1)): int(figure) for i, figure in enumerate(elites, 1)}
    for position in range(1, len(places)):
        if position in seats:
            yield ELITE, TITLES[seats[position]], seats[position], []
        else:
            turn = position % len(troops)
            yield NORMAL, *troops[turn], [figure for _, figure in troops[turn + 1 :] + troops[:turn]]
    yield BOSS, *named(chapter.boss)[0], []


def main_line():
    """Gives the place and the ground of each stage."""
    dealt = {}
    for number, chapter in enumerate(CHAPTERS, 1):
        places = chapter.places.split()
        view = 102 if number == 1 else chapter.area * 100 + 1
        for position, (place, (rank, name, figure, mates)) in enumerate(zip(places, waiting(chapter)), 1):
            stage = len(dealt) + 1
            dealt[stage] = (place, chapter.ground)
            if stage > WRITTEN_GROUPS:
                groups.put(10000 + stage, name, figure, stage, mates, chief=rank != NORMAL)
            if stage <= WRITTEN_STAGES:
                continue
            strength = (stage + max(0, stage - LATE) ** 2 / 150) * {NORMAL: 1, ELITE: 1.03, BOSS: 1.05}[rank]
            first = position == 1
            put(
                stage, MAIN, strength, f"{number}-{position}", place, chapter.ground,
                mana_cost=3, danmu=3 * (number - 1) + (position - 1) % 3 + 1 if rank == NORMAL else figure,
                chapter=number, chapter_desc=f"第{spoken(number)}章·{chapter.title}",
                map=str(number), bg1=str(view), dec_1=[(view * 100 + 1, 0)], dec_2=[(view * 100 + 2, 0)],
                bg_effect=ANIMALS.get(chapter.area) if first else None,
                bg_paticle=[f"particles/dungeon/{DRIFT[chapter.area]}.plist"] if first else None,
                map_name=f"CCDupMap{len(places)}Ex", monster_id=10000 + stage, mon_type=rank,
                # The first chapter recommends nothing, but its foes are no weaker for it.
                power=power(strength) if number == 1 else None,
                commend_power=power(strength) if number > 1 else 0,
                award=[
                    (*SEYEN, 9 + (stage - 1) // 2 + (stage // 20) ** 2 // 4),
                    *([(*GOLD, 20)] if rank == BOSS else []),
                    *([FIGURINES[rank]] if stage > LATE and rank in FIGURINES else []),
                    *([(ITEM, PELLET, 5)] if stage == FIRST_PELLETS else []),
                    *(materials(stage % 4 + 1, stage, 5) if stage >= GRADES[0] else []),
                ],
                bat_help=[(*SILVER, 20000 + stage // 50 * 10000)],
            )
    return dealt


# Hard stages, halls and daily dungeons.


# The main stages from which each grade of materials for breakthroughs is found, a little before tasks ask for them.
GRADES = [13, 75, 130, 165, 215, 350, 580]


def materials(of_race, progress, amount):
    """The two things that companions of a race break through with, as fine as they are found by then."""
    grade = bisect(GRADES, progress) - 1
    return [(ITEM, 17000 + 100 * grade + 2 * of_race - second, amount) for second in (1, 0)]


def hard_stages(dealt):
    """Every companion waits twice, the rarest three times; whoever wins gets its shards and what its race breaks through
    with. Such a stage opens every five stages of the main line and stands in the same place."""
    order = sorted(TITLES, key=lambda figure: (figures[figure]["gradation"], figures[figure]["rarity"], figure))
    rarest = [figure for figure in order if figures[figure]["rarity"] == "3"]
    for number, figure in enumerate(order + order + rarest, 1):
        opens = 19 + 5 * number
        strength = opens * 1.1
        groups.put(200000 + number, figures[figure]["name"], figure, strength, chief=True)
        put(
            200000 + number, HARD, strength, str(number), *dealt[opens],
            mana_cost=6, dup_limit=opens, danmu=figure, times_limit=10, mon_type=BOSS,
            award=[
                (ITEM, 12000 + figure, 8 - int(figures[figure]["rarity"])),
                *materials(race(figure), opens, 2),
                (*SILVER, neat(5000 + 300 * number)),
            ],
        )


# The figures of the kings whose names stand in EliteDupConfig, by hall, with the land around it; and others who guard every
# king.
KINGS = {
    100: (2107, 1006), 1: (2305, 1006), 2: (2401, 1018), 3: (2310, 1013), 4: (2503, 1009), 5: (2302, 1030),
    6: (2104, 1005), 7: (2508, 1024), 8: (2409, 1016), 9: (2206, 1026), 10: (2211, 1002),
}
COURT = named(
    "把门鬼卒 2208 巡廊夜叉 2502 捧灯小鬼 2212 执簿文吏 2402 锁链差役 2501 提刀鬼将 2308 守柱石兽 2504 问话主簿 2505 殿前护法 2205"
)
ROOMS = "外阶 前庭 影壁 东廊 西廊 中庭 偏殿 内堂 帷后".split()


def halls():
    for cells in Table("EliteDupConfig").records():
        hall, opens, ids = int(cells["id"]), int(cells["dup_limit"]), numbers(cells["dup_id_list"])
        king = cells["name"].split("·")[1]
        leader, ground = KINGS[hall]
        for position, stage in enumerate(ids, 1):
            last = stage == ids[-1]
            name, figure = (king, leader) if last else COURT[position - 1]
            strength = opens * (0.9 + 0.02 * position)
            groups.put(stage, name, figure, strength, company(figure), chief=last)
            put(
                stage, HALL, strength, str(position), f"{king}殿·{'御座' if last else ROOMS[position - 1]}", ground,
                danmu=figure if last else 0, belong=hall, mon_type=BOSS if last else NORMAL,
                award=[(*SOUL_FIRE, 150 + opens // 2 if last else 20 + opens // 20), (*SILVER, neat(2000 + 50 * opens))],
            )


# Who waits in the dungeons whose monsters have a trait: blows, spells or patience don't help there.
TRAITS = {
    2001: named("铜皮铁骨 2208 披甲石魈 2108 厚土力士 2304"),
    2002: named("避火灵珠 2406 吞咒石狮 2504 镇法金身 2303"),
    2006: named("一击搏命 2110 疾风快剑 2508 狂刀修罗 2308"),
}
FETCHED = 2103  # whose model isn't installed; clients download it once they can
OPENS = {"1": 50, "2": 80}  # the stage that opens the first difficulty, by kind; each further one asks for 70 more


def daily_dungeons():
    """A race finds what it breaks through with, and enemies of the race that it overcomes; who fights there raises it
    besides his usual lineup. Traits pay in essence."""
    for cells in Table("DailyDungeonConfig").records():
        dungeon, kin = int(cells["id"]), int(cells["order"])
        weaker = [(TITLES[figure], figure) for figure in TITLES if race(figure) == kin % 4 + 1 and figure != FETCHED]
        foes = TRAITS.get(dungeon, weaker)
        for position, stage in enumerate(numbers(cells["dup_id_list"]), 1):
            opens = OPENS[cells["type"]] + 70 * (position - 1)
            name, figure = foes[position % len(foes)]
            if dungeon in TRAITS:
                strength, mates = opens, company(figure)
                prize = [(*SEYEN, neat(20000 * 1.5**position))]
            else:
                strength, mates = opens * (1 if position == 1 else 0.65), []
                prize = materials(kin, opens, 8 + 2 * position)
            groups.put(stage, name, figure, strength, mates, chief=position % 5 == 0)
            put(
                stage, DAILY, strength, str(position), cells["name"], cells["bg_res"],
                dup_limit=opens, belong=dungeon,
                award=[*prize, (*SILVER, neat(10000 * 1.4**position))],
            )


# All others.


@dataclass
class Line:
    """Stages that follow one another."""

    first: int
    kind: int
    place: str  # {n} is the number in the line
    ground: int
    foes: list  # name, figure and strength of each
    chiefs: int = 0  # every how many stages a chief fights alone


def growing(count, weakest, strongest, foes, step=1, soon=None):
    """Enemies who take turns while they grow. `soon` is a place up to which they do it faster, and how strong he is."""
    bend, strength = soon or (1, weakest)
    def strength_of(place):
        if place < bend:
            return weakest + (strength - weakest) * (place - 1) / (bend - 1)
        return strength + (strongest - strength) * (place - bend) / (count - bend)
    return [(*foes[i * step % len(foes)], strength_of(i + 1)) for i in range(count)]


SPIRITS = [(title, figure) for figure, title in TITLES.items()]
GUARDS = named("守藏石狮 2504 看宝老鬼 2104 抱瓮豕翁 2207 护宝黑翼 2106 数钱花狸 2505 锁匣水猿 2501")
MINERS = named("占山野怪 2405 盗矿猿客 2210 挖脉豕卒 2507")
RIVALS = named(
    "山脚散人 2405 拾柴道童 2411 听雪客 2302 半壶酒 2307 借伞人 2203 南山樵 2208"
    " 不系舟 2310 夜归僧 2104 折梅手 2508 白头剑 2210 云外客 2309 青崖守山人 2301"
)
TRAVELLERS = [
    ("草寇", 103, 12), ("阿狰", 2408, 20), ("梼杌", 2110, 30), ("猿公", 2210, 45),
    ("穷奇", 2308, 120), ("荧惑", 2403, 150), ("相柳", 2209, 180), ("缨娘", 2503, 210),
    ("越女", 2508, 300), ("殇君", 2206, 340), ("狻猊", 2504, 380), ("计都", 2106, 420),
]
ANCIENT_TOWER = 420001
LINES = [
    Line(12001, PLAIN, "山野恶灵", 1001, growing(30, 5, 380, [("恶灵", 2107)], soon=(10, 137))),
    Line(12101, PLAIN, "恶灵营寨", 1026, growing(30, 8, 460, [("恶灵头目", 2311)], soon=(10, 166))),
    Line(12201, PLAIN, "恶灵巢穴", 1024, growing(30, 12, 540, [("恶灵首领", 2509)], soon=(10, 197)), chiefs=1),
    Line(13101, PLAIN, "山野矿脉", 1001, growing(14, 5, 265, MINERS, soon=(5, 95))),
    Line(13201, PLAIN, "灵泉药圃", 1010, growing(14, 5, 265, MINERS, soon=(5, 95))),
    Line(15001, PLAIN, "青崖山道", 1014, [("草寇", 103, -2), ("忘归白狐", 2102, 3)], chiefs=1),
    Line(18001, PLAIN, "藏宝之地", 1021, growing(30, 15, 700, GUARDS), chiefs=1),
    Line(19001, PLAIN, "游历途中", 1001, TRAVELLERS, chiefs=1),
    # All walk it with a borrowed company, which soon is complete and then grows little.
    Line(400001, GHOST, "阴兵借道·第{n}关", 1005, growing(100, 200, 1735, SPIRITS, step=7, soon=(20, 580)), chiefs=5),
    Line(ANCIENT_TOWER, TOWER, "上古妖塔·第{n}层", 1029, growing(100, 90, 900, SPIRITS, step=13), chiefs=5),
    Line(430001, TOWER, "藏宝·第{n}洞天", 1012, growing(100, 140, 900, SPIRITS, step=17), chiefs=5),
    Line(900001, PLAIN, "斗法台", 1003, growing(12, 10, 240, RIVALS)),
    Line(999999, PLAIN, "论道切磋", 1003, [("无名散修", 2210, 0)]),
]
# The fights of tales bring something, and tell how strong their enemies are.
TALES = {
    15001: dict(power=500, award=[(*SILVER, 5000), (*SEYEN, 1000)]),
    15002: dict(power=1200, award=[(*SILVER, 8000), (*SEYEN, 2000)]),
}


def lines():
    for line in LINES:
        for n, (name, figure, strength) in enumerate(line.foes, 1):
            stage = line.first + n - 1
            alone = line.chiefs > 0 and n % line.chiefs == 0
            groups.put(stage, name, figure, strength, company(figure), chief=alone, tower=line.first == ANCIENT_TOWER)
            put(stage, line.kind, strength, str(n), line.place.format(n=n), line.ground, **TALES.get(stage, {}))


# They come at noon as the world boss, and guard the four caves of the world map in turn.
DEMONS = named(
    "吞日魔神 2101 九渊魔神 2209 千军魔神 2206 万象魔神 2301 蔽月魔神 2106 无餍魔神 2304 赤地魔神 2212 夺魂魔神 2309"
    " 逆风魔神 2308 焚天魔神 2311 霜狱魔神 2302 长夜魔神 2502 兵燹魔神 2403 迷心魔神 2410 镇海魔神 2501 窃字魔神 2509"
    " 震鼓魔神 2506 醉世魔神 2407 断岳魔神 2110 忘川魔神 2409"
)


def demons():
    for number in range(1, 201):
        groups.put(30000 + number, *DEMONS[(number - 1) % len(DEMONS)], 1450 + 5 * number, chief=True)


hard_stages(main_line())
halls()
daily_dungeons()
lines()
demons()
stages.save()
groups.save()
