#!/usr/bin/env python3
"""The talismans: what each is, how it grows with its level and star, and the items that stand for it."""

from table import Table

MAIN, SUB, ASSIST = 1, 2, 3
HP, ATK, DEF, MDF = 0, 1, 2, 3
FIRST_MOVE, CRITICAL, CRITICAL_DAMAGE, BLOCK, DODGE, HIT, RAGE, RESISTANCE = 4, 5, 6, 8, 9, 11, 12, 14

# Id, picture, shape, name, quality (1 white to 5 orange), the spirit that lives in it, its character, and what is told
# of its pieces.
TALISMANS = [
    (3001, "song-feng", "剑", "松风剑", 1, "松鼠", "爱打盹，一醒便满山松涛。", "木柄上还沾着松脂，凑近了能听见风声。"),
    (3002, "fu-lang", "印", "覆浪印", 2, "锦鲤", "心大，什么都肯兜下。", "断面总是湿的，擦干了，过一会儿又渗出水来。"),
    (3003, "qing-shuang", "剑", "青霜剑", 3, "小蛟", "寡言，只为不平事出鞘。", "断口结着一层霜，三伏天也不化。"),
    (3004, "zhen-yue", "印", "镇岳印", 4, "石狮", "坐得住，说一不二。", "指甲盖大的一块，两个壮汉才抬得动。"),
    (3005, "chi-xiao", "剑", "赤霄剑", 5, "火雀", "急性子，话没说完先着了火。", "碎了还在发红，别放在被褥上。"),
    (3006, "qing-ci", "塔", "青瓷塔", 2, "壁虎", "怕摔，所以站得比谁都稳。", "一角塔檐，釉色像刚下过雨。"),
    (3007, "chang-ming", "灯", "长明灯", 1, "灯蛾", "夜再长也守着，只是爱掉眼泪。", "半截灯芯，不添油也亮着米粒大的火。"),
    (3008, "zui-xian", "葫", "醉仙葫芦", 1, "醉狸", "逢酒必醉，逢醉必吟诗。", "闻一闻就有三分醉意，赶路时莫闻。"),
    (3009, "lian-deng", "灯", "莲灯", 2, "蜻蜓", "顺水漂来的，谁捡到就跟谁好。", "一片纸莲瓣，泡了半个月的水也不烂。"),
    (3010, "bing-xian", "琴", "冰弦琴", 2, "小凰", "音准极好，脾气也极好。", "一小段琴弦，弹指一拨，满屋的尘土都落定了。"),
    (3011, "gu-zhong", "钟", "古钟", 1, "夜鸮", "一天只说两句：早，晚。", "铜锈下有字，只认得出一个“晚”。"),
    (3012, "zhao-yun", "幡", "招云幡", 1, "云羊", "软声软气，一喊天就阴。", "一缕幡穗，晒衣裳的日子请藏好。"),
    (3013, "shui-yue", "镜", "水月镜", 2, "蛙儿", "你说东，它映西。", "照得见月亮，照不见人。"),
    (3014, "shan-shui", "扇", "山水扇", 4, "墨鱼儿", "画中自有天地，不爱见客。", "扇面残了一角，那一角里有人正在钓鱼。"),
    (3015, "tao-hua", "伞", "桃花伞", 2, "花蝶", "逢人就撑开，不管天晴。", "一瓣伞面，开春时会自己变粉。"),
    (3016, "ba-jiao", "扇", "芭蕉扇", 1, "蝉儿", "一扇生凉，二扇人睡，三扇屋顶没了。", "一条扇骨，扇不动风，赶蚊子倒还好使。"),
    (3017, "ri-yao", "轮", "日曜轮", 5, "金乌", "天不亮就催人起身。", "揣在怀里过冬，省一盆炭。"),
    (3018, "ba-gua", "镜", "八卦镜", 5, "灵龟", "慢，但从没算错过。", "只剩一爻，仍算得出明日有没有雨。"),
    (3019, "feng-duo", "钟", "风铎", 3, "燕子", "有风就唱，没风也哼。", "一枚铜舌，在袋子里也叮叮当当。"),
    (3020, "liu-ying", "轮", "流萤轮", 2, "流萤", "胆小，却总走在最前头照路。", "关在手心里，指缝会漏出绿光。"),
    (3021, "he-yu", "扇", "鹤羽扇", 3, "鹤童", "走路不出声，说话不重样。", "一根白羽，松手就往天上飘。"),
    (3022, "ting-yu", "伞", "听雨伞", 3, "雨螺", "替人挡雨，自己爱淋。", "一截竹柄，贴着耳朵是一整夜的雨。"),
    (3023, "yue-ya", "轮", "月牙轮", 4, "玉兔", "夜里才肯说话，话都很圆。", "初一看是一弯，十五看是一整块。"),
    (3024, "she-hun", "钟", "摄魂钟", 4, "夜蝠", "轻轻一响，谁都会回头。", "别敲。真的别敲。"),
    (3025, "xuan-gu", "伞", "玄骨伞", 5, "白狐", "千年没合过眼，问就是不困。", "一根伞骨，夜里自己会翻身。"),
    (3026, "yu-deng", "灯", "鱼灯", 4, "鱼苗", "元夜生的，一年只盼一天。", "一片纸鳞，元宵那夜会游回灯市去。"),
    (3027, "yin-hun", "幡", "引魂幡", 3, "魂火", "认得每一条回家的路。", "布角上写着地名，每天都换一个。"),
    (3028, "dan-sha", "印", "丹砂印", 3, "纸人", "守口如瓶，盖章从不手软。", "沾过它的手指，三天都是红的。"),
    (3029, "zhong-yun", "葫", "种云葫芦", 3, "云蚕", "种下去的是云，长出来的是雨。", "摇一摇，里头有棉花似的响动。"),
    (3030, "hu-ben", "幡", "虎贲幡", 5, "虎崽", "嗓门最大，冲在最前，跑得也最快。", "旗角抖一抖，猫狗都绕着走。"),
    (3031, "zhao-ying", "镜", "照影镜", 4, "影猫", "记得每张脸，假装不认得。", "里头映着的，是上一个照它的人。"),
    (3032, "jiao-wei", "琴", "焦尾琴", 4, "书鼠", "火里救出来的，从此不怕热闹。", "一块焦木，敲起来仍是宫音。"),
    (3033, "shan-hu", "塔", "珊瑚塔", 5, "海马", "离了海三百年，还带着潮声。", "初一十五，会从缝里渗出一点海水。"),
    (3034, "xue-yan", "塔", "雪檐塔", 3, "雪貂", "话冷，屋里永远烧着茶。", "檐角一小块积雪，捧在手里不化。"),
    (3035, "cang-feng", "葫", "藏锋葫芦", 5, "玉蜂", "肚里有剑三千，脸上笑眯眯。", "拿的时候留神，碎片也是剑。"),
    (3036, "lu-ming", "琴", "鹿鸣琴", 5, "小鹿", "一拨弦，林子里都抬起头。", "琴轸上缠着青草，冬天也是绿的。"),
]

# By shape: its kind, the attribute of each star, what joins it from star 3, and the lineup's percentage from star 7.
SHAPES = {
    "剑": (MAIN, HP, (RAGE, 5), ATK),
    "印": (MAIN, HP, (RAGE, 5), DEF),
    "轮": (MAIN, HP, (CRITICAL, 50), ATK),
    "扇": (MAIN, HP, (FIRST_MOVE, 100), MDF),
    "镜": (SUB, DEF, (DODGE, 40), HP),
    "钟": (SUB, MDF, (CRITICAL_DAMAGE, 80), ATK),
    "伞": (SUB, DEF, (BLOCK, 50), DEF),
    "幡": (SUB, ATK, (FIRST_MOVE, 100), ATK),
    "塔": (ASSIST, HP, (BLOCK, 50), DEF),
    "灯": (ASSIST, HP, (HIT, 50), MDF),
    "葫": (ASSIST, HP, (RAGE, 5), HP),
    "琴": (ASSIST, MDF, (RESISTANCE, 5), HP),
}
HP_FOR_ONE = 4  # points of hit points that weigh as much as one of another attribute

QUALITY_GROWTH = 1.5  # from one quality to the next, of what a talisman gives and returns
LEVELS = 200
PIECES = [10, 10, 20, 30, 50]  # that make one talisman, by quality

EFFECTS = {MAIN: "jian", SUB: "jing", ASSIST: "ta"}
COLOURS = ["bai", "lv", "lan", "zi", "cheng"]

STAR_DUST, SPIRIT = (1, 12), (1, 13)
DECOMPOSED = [
    [105, 210, 418, 1250, 5000, 10000, 15000, 25000, 30000, 40000],
    [158, 313, 625, 1875, 7500, 15000, 22500, 37500, 45000, 60000],
    [235, 470, 938, 2813, 11250, 22500, 33750, 56250, 67500, 90000],
    [353, 705, 1408, 4188, 16750, 33750, 50625, 84375, 101250, 135000],
    [530, 1058, 2113, 6283, 25000, 50625, 75938, 126563, 151875, 202500],
]
DECOMPOSED_SUPPORT = [110, 220, 438, 1313, 5250, 10500, 15750, 26250, 31500, 42000]  # of the second quality

# Total experience at which a talisman of the first quality leaves each level; from then on each step takes 2 % more.
FIRST_LEVELS = [
    18, 54, 96, 146, 205, 274, 355, 450, 562, 694, 861, 1031, 1204, 1380, 1559, 1741, 1927, 2116, 2308, 2503, 2753,
    3008, 3268, 3534, 3805, 4082, 4364, 4652, 4946, 5246, 5552,
]  # fmt: skip
STEP_GROWTH = 1.02
QUALITY_COST = 1.3
SUPPORT_COST = 0.7

EARLY_HP = [600, 800, 1050, 1400, 1850]  # of each star to the fifth, by quality
LATE_HP = [1900, 2500, 3300, 4400, 5900]
PERCENTS = {7: 200, 8: 300, 9: 300, 10: 350}  # in hundredths of a percent

FROM_RECRUITMENT = [(8, 1, 5), (51, 0, 4)]
FROM_CAVE = [(92, 1, 5), (95, 1, 4)]
FIRST_IN_CAVE = 3019  # of those whose shards lie there, as floors.py has it


def grown(value, quality, growth=QUALITY_GROWTH):
    return round(value * growth ** (quality - 1))


def is_support(kind):
    return int(kind != MAIN)


def make_bases():
    bases = Table("BaseTalismanConfig")
    for talisman, _, shape, name, quality, *_ in TALISMANS:
        kind = SHAPES[shape][0]
        ways = FROM_RECRUITMENT if talisman <= 3006 else FROM_CAVE
        if talisman == 3003:
            ways = [(16, 1, 5), (8, 1, 4), (51, 0, 4)]
        value = DECOMPOSED[quality - 1]
        if is_support(kind):
            value = [grown(amount, quality - 1) for amount in DECOMPOSED_SUPPORT]
        bases.put(
            talisman,
            name,
            is_support(kind),
            kind,
            quality,
            spine_ani=str((20000 + talisman) * 100),
            ex_spine_ani=f"{EFFECTS[kind]}_{COLOURS[quality - 1]}",
            bottom=int(quality not in (3, 4)),
            item_id=20000 + talisman,
            chip_id=20100 + talisman,
            gain_type=ways,
            color=quality,
            decom_type=SPIRIT if is_support(kind) else STAR_DUST,
            decom_value=value,
            base_star=quality,
        )
    bases.save()


def make_levels():
    levels = Table("TalismanAttrConfig")
    for talisman, _, shape, _, quality, *_ in TALISMANS:
        kind = SHAPES[shape][0]
        for level in range(LEVELS + 1):
            amount = grown(17 * (level + 1), quality)
            attributes = {
                MAIN: [(2, ATK, amount)],
                SUB: [(2, DEF, amount), (2, MDF, amount)],
                ASSIST: [(2, HP, amount * HP_FOR_ONE)],
            }
            levels.put(talisman * 1000 + level, attributes[kind])
    levels.save()


def make_stars():
    stars = Table("TalismanExAttrConfig")
    for talisman, _, shape, _, quality, *_ in TALISMANS:
        _, first, (second, amount), percent = SHAPES[shape]
        for star in range(1, 11):
            attributes = []
            if star >= 2:
                value = (EARLY_HP if star <= 5 else LATE_HP)[quality - 1]
                attributes.append((2, first, value if first == HP else value // HP_FOR_ONE))
            if star >= 3:
                attributes.append((2, second, amount))
            percents = [(2, percent, PERCENTS[star] * (quality + 3) // 4)] if star >= 7 else []
            skill = talisman * 1000 + (100 * (star - 1) if star <= 5 else 100 * (star - 6) + 1)
            stars.put(talisman * 1000 + star, attributes, percents, skill, 0)
    stars.save()


def make_experience():
    totals = [*map(float, FIRST_LEVELS)]
    step = totals[-1] - totals[-2]
    while len(totals) <= LEVELS:
        step *= STEP_GROWTH
        totals.append(totals[-1] + step)
    experience = Table("TalismanStrengthenConfig")
    for quality in range(1, 6):
        for support, factor in enumerate([1, SUPPORT_COST]):
            for level, total in enumerate(totals):
                cost = grown(total * factor, quality, QUALITY_COST)
                experience.put(quality * 10000 + support * 1000 + level, cost)
    experience.save()


def make_items():
    items = Table("ItemConfig")
    for talisman, picture, _, name, quality, spirit, character, pieces in TALISMANS:
        card, chip = 20000 + talisman, 20100 + talisman
        ways = FROM_CAVE if talisman >= FIRST_IN_CAVE else FROM_CAVE[1:]
        looks = {"page": 1, "color": quality, "precious": int(quality == 5), "effect_ani": 5 if quality == 5 else 0}
        items.put(
            card,
            name,
            f"里头住着{spirit}：{character}使用后收入法宝囊。",
            type=3,
            subtype=10,
            sort=110 - quality,
            use_in_bag=1,
            usebatch=1,
            gain_type=ways,
            related_tool=[chip],
            effect_param=[(16, talisman, quality)],  # its star
            icon=str(card),
            look=f"talisman-card {picture}",
            **looks,
        )
        items.put(
            chip,
            f"{name}碎片",
            f"{pieces}集齐{PIECES[quality - 1]}片，可铸成{name}。",
            type=3,
            subtype=11,
            sort=120 - quality,
            usebatch=2,
            gain_type=ways,
            chip_compose=[(7, card, 1), PIECES[quality - 1]],
            show_merge=1,
            icon=str(chip),
            look=f"talisman-shard {picture}",
            **looks,
        )
    items.save()


make_bases()
make_levels()
make_stars()
make_experience()
make_items()
