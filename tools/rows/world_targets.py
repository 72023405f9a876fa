#!/usr/bin/env python3
"""What stands on the world map beside castles: mines and monsters of every area and level."""

from curves import neat
from table import Table

CURRENCY, PLAYER, ITEM, EQUIP, RESOURCE = 1, 6, 7, 17, 20
SILVER, DIAMOND, DH_EXP = 1, 10, 104
TEMPERING_PILL = 32012

# The levels that an area's monsters have. Each area's tasks ask for a chief of its lowest level.
MONSTER_LEVELS = {1: (1, 5), 2: (2, 9), 3: (4, 13), 4: (7, 17), 5: (10, 21), 6: (13, 30), 7: (16, 30)}
TOP_LEVEL = 30

NORMAL, LOCATED, THIEF, BOX = 1, 2, 3, 4

# Rank: name and height of the name plate.
RANKS = {1: ("恶灵", 126), 2: ("恶灵头目", 136), 3: ("恶灵首领", 136)}
# What they say, by area and rank.
LINES = {
    1: ["潮声里有人喊我的名字，我便醒了。", "滩上的脚印，都是来送死的。", "这片海滨，涨潮归海，落潮归我。"],
    2: ["渊底太冷，借你的阳气暖一暖。", "灯笼灭了，你还看得见路么？", "沉入幽渊者，皆是我的子民。"],
    3: ["断戟还热着，你也想添一把？", "闻到血味了，是你的，还是我的？", "修罗不问来处，只问谁还站着。"],
    4: ["弱水不载舟，也不载你。", "鹅毛到此也要沉，何况一身铁甲。", "三千弱水，我取了二千九百九十九瓢。"],
    5: ["百川到此为止，你的路也一样。", "坠下去吧，归墟没有底，也就不会疼。", "万物的尽头，是我打盹的地方。"],
    6: ["一粒芥子里，藏得下我，也藏得下你的坟。", "香火断了千年，今日总算来了供品。", "须弥在我掌中，你，在须弥之中。"],
    7: ["仙路已尽，回头也迟了。", "这里的风，吹散过三位真君。", "无极之上，不留姓名。"],
}

# Strong monsters that appear for a while, one to an area, with the level that they have.
LOCATED_MONSTERS = {
    1: ("踏浪夔牛", 5, "一足踏浪，声如雷鼓，渔人闻之便收网。"),
    2: ("引魂鹿蜀", 9, "白首虎纹，鸣声如歌，跟着它走的人没有回来。"),
    3: ("食戟凿齿", 13, "以断戟为牙，最爱听铁器折断的声音。"),
    4: ("负山赑屃", 17, "弱水沉万物，独沉不了它背上的山。"),
    5: ("吞舟海若", 21, "张口便是漩涡，合口便是风平浪静。"),
    6: ("香积巨灵", 25, "推开过两座山，如今守着第三座。"),
    7: ("守阙陆吾", 30, "九尾虎身，掌天之九部，不见诏书不放行。"),
}

# Thieves that a treasure hunt frees: three levels each.
THIEVES = [
    ("掘土灰仙", "洞口朝东，赃物朝西，你猜我在哪头？"),
    ("衔珠赤狐", "珠子我含着，话就不多说了。"),
    ("偷灯小鬼", "灯油好香，比供果还香。"),
    ("换钱猿猴", "拿你的金换我的石头，童叟无欺。"),
    ("藏瓮花蛇", "瓮里凉快，宝贝也这么说。"),
    ("抱匣黑罴", "匣子是我的，匣子里的也是，你也是。"),
    ("穿帐雪貂", "军帐三重，不过三个跟头。"),
    ("踏云飞贼", "追得上我的影子，就还你一半。"),
    ("无面窃客", "我偷过一张脸，可惜也丢了。"),
    ("千手盗君", "九百九十九只手在忙，剩一只跟你打招呼。"),
]
# Boxes that a treasure hunt scatters: ten levels each.
BOXES = [
    ("蒙尘木匣", "锁扣锈了，轻轻一掰就开。"),
    ("缠枝铜匣", "铜绿之下，隐约有暗格。"),
    ("温润玉匣", "触手生温，匣中似有呼吸。"),
]


def strength(stage):
    """How strong the enemies of a stage are."""
    return int(STAGES[str(stage)]["commend_power"])


def drops(level, rank):
    """A purple piece of equipment, tempering pills and silver."""
    piece = 180041 + (1 + (level - 1) // 3) * 100 + level % 4
    silver = neat(2000 * rank * 1.12**level)
    return [[EQUIP, piece, 1], [ITEM, TEMPERING_PILL, rank + level // 5], [CURRENCY, SILVER, silver]]


def monsters():
    table = Table("WorldMonsterConfig")

    def put(key, kind, rank, area, level, name, line, **cells):
        stage = 12000 + 100 * (rank - 1) + level
        table.put(
            key,
            type=kind,
            subtype=rank,
            area=area,
            lv=level,
            name=name,
            desc=line,
            size=1,
            **dict(
                name_pos=RANKS[rank][1],
                spine_name=f"slgmon{rank}",
                idle="idle",
                attack=["attack1", "attack2", "attack3"],
                recom_power=strength(stage),
                dup_id=stage,
                drop_award=drops(level, rank),
            )
            | cells,
        )

    for area, (lowest, highest) in MONSTER_LEVELS.items():
        for rank, (name, _) in RANKS.items():
            line = LINES[area][rank - 1]
            for level in range(lowest, highest + 1):
                first = [[CURRENCY, DIAMOND, 5 * rank + level], *drops(level, rank)]
                key = area * 10000 + rank * 100 + level
                put(key, NORMAL, rank, area, level, name, line, first_award=first, first_award_show=first)
    for area, (name, level, line) in LOCATED_MONSTERS.items():
        prize = [[CURRENCY, DIAMOND, 20 * area], *drops(level, 3)]
        put(area * 10000 + 901, LOCATED, 3, area, level, name, line, drop_award=prize)
    for level in range(1, TOP_LEVEL + 1):
        put(1000 + level, THIEF, 2, 1, level, *THIEVES[(level - 1) // 3])
        box = (level - 1) // 10
        look = dict(spine_name=f"slgbox{box + 1}", name_pos=84, idle=f"idle{box + 1}", attack=[f"attack{box + 1}"])
        put(2000 + level, BOX, 1, 1, level, *BOXES[box], **look, recom_power=0, dup_id=0)
    table.save()


# What a mine yields: name, figure, height of the name plate, what a team gathers in an hour at level 1 and more with
# every level, and the stages of its guards.
MINES = {
    0: ("银矿", "slg_actor1", 106, (CURRENCY, SILVER), 10800, 3300, 13100),
    1: ("大树", "slg_actor3", 116, (RESOURCE, 2), 7200, 5400, 13100),
    2: ("仙泉", "slg_actor2", 106, (RESOURCE, 1), 7200, 5400, 13200),
    3: ("仙草", "slg_actor4", 106, (RESOURCE, 3), 1800, 1350, 13200),
    4: ("紫晶矿", "slg_actor5", 116, (RESOURCE, 4), 720, 540, 13200),
}
PRECIOUS_MINES = {1: "潮音银脉", 2: "幽泉冥银", 3: "赤戟血银", 4: "沉舟雪银", 5: "归墟海髓", 6: "芥子星银", 7: "无极天银"}
# Minutes of gathering that a precious mine rewards.
REWARDED_MINUTES = [10, 30, 60, 120, 180]

# Days of a server on which the strong monsters of an area, and one after another the precious mines, first appear.
MONSTER_DAYS = {1: 3, 2: 7, 3: 12, 4: 20, 5: 30, 6: 45}
MINE_DAYS = [3, 5, 8, 12, 17, 23, 30, 38, 47, 57]


def mines():
    table = Table("WorldMineConfig")

    def put(key, kind, area, level, name, amount, precious=0, awards=()):
        _, figure, plate, goods, _, _, stages = MINES[kind]
        table.put(
            key,
            type=kind,
            mine_type=precious,
            area=area,
            lv=level,
            desc=name,
            imgName=figure,
            name_pos=plate,
            size=1,
            recom_power=strength(stages + level),
            dup_id=stages + level,
            base_speed=[*goods, amount],
            time_awards=awards,
            show_awards=awards,
        )

    for area in range(1, 7):
        for kind, (name, _, _, _, first, more, _) in MINES.items():
            for level in range(2 * area - 1, 2 * area + 3):
                put(area * 1000 + kind * 100 + level, kind, area, level, name, first + more * (level - 1))
    for area, name in PRECIOUS_MINES.items():
        awards = [
            [minutes, [[PLAYER, DH_EXP, minutes * area], [CURRENCY, DIAMOND, minutes // 10 * area]]]
            for minutes in REWARDED_MINUTES
        ]
        put(area * 1000 + 901, 0, area, min(2 * area + 2, 14), name, 6000 * area, 1, awards)
    table.save()


def appearances():
    table = Table("WorldSpecMonsterConfig")
    for area, day in MONSTER_DAYS.items():
        table.put(area, day, [area * 10000 + 901])
    table.save()
    table = Table("WorldSpecMineConfig")
    for number, (first, following) in enumerate(zip(MINE_DAYS, MINE_DAYS[1:] + [9999]), 1):
        table.put(number, first, following - 1)
    table.save()


STAGES = {row["id"]: row for row in Table("DungeonConfig").records()}

monsters()
mines()
appearances()
