"""The enemies of all stages: what a group is called, who fights in it and how strong it is.

Strength is counted in stages of the main line: 140 is as strong as what stands at the end of the seventh chapter."""

from curves import neat
from table import Table

# Spirits that have lost their leaf of the book go by what they are, until somebody reads out their name.
TITLES = {
    2101: "吞日红伞", 2102: "忘归白狐", 2103: "迷路小精", 2104: "错更梆声", 2105: "四目傩面", 2106: "蔽月黑翼",
    2107: "双声影童", 2108: "遮面锤娘", 2109: "断药狐医", 2110: "犟骨重剑", 2111: "嗅谎狼道", 2112: "井底凉扇",
    2201: "失教老狐", 2202: "止笑狐女", 2203: "断桥伞影", 2204: "惧红年崽", 2205: "九黎残枪", 2206: "无冢殇魂",
    2207: "荒年豕吏", 2208: "千年樟甲", 2209: "八声余毒", 2210: "赌剑白猿", 2211: "错判朱笔", 2212: "赤地提灯",
    2301: "失籍瑞兽", 2302: "早霜寒袖", 2303: "虎面旧官", 2304: "饥肠巨锤", 2305: "不归戍卒", 2306: "报丧鸦士",
    2307: "醉根树郎", 2308: "颠倒红髯", 2309: "夺子羽衣", 2310: "溺水玉环", 2311: "吐火赤伞", 2312: "朝开暮忘",
    2401: "未冠小魁", 2402: "馊计狼翁", 2403: "坠地战星", 2404: "散云帝女", 2405: "夜伐山客", 2406: "失月玉杵",
    2407: "苦酒愁娘", 2408: "击石狰女", 2409: "空碗渡娘", 2410: "明日再来", 2411: "假话兔精", 2412: "赤足老祖",
    2501: "断锁水猿", 2502: "合眼长夜", 2503: "孤城红缨", 2504: "打盹香狮", 2505: "断笺花狸", 2506: "哑鼓魔姬",
    2507: "骂山豕客", 2508: "寻敌鬼剑", 2509: "窃字黑翼", 2510: "枯棠冤灯", 2511: "吞月凶犬", 2512: "缄口紫衣",
    2513: "指路一尺",
}

COMMON, SEASONED, CHIEF = 31, 32, 33  # families of skills
TEAM = 5

figures = {int(cells["id"]): cells for cells in Table("BaseAttendantConfig").records()}
talismans = Table("BaseTalismanConfig").records()


def race(figure):
    return int(figures[figure]["race"])


def power(strength):
    """What a player should have who stands there."""
    return neat(185 * (strength + 4) ** 1.3, 3) if strength > 0 else 0


def kin(figure):
    """Who follows a figure into a fight: others of its race."""
    others = [other for other in TITLES if race(other) == race(figure)]
    start = others.index(figure) if figure in others else 0
    return [figure] + [others[(start + i) % len(others)] for i in range(1, TEAM)]


def company(figure):
    """Who stands with a figure where races don't matter: two others of its own for every second one, and strangers. Whole
    teams of a race would be stronger than their power tells."""
    own = 1 + figure % 2
    strangers = [[other for other in TITLES if race(other) == (race(figure) + i) % 4 + 1] for i in range(2)]
    turn = figure % 10
    return kin(figure)[1 : 1 + own] + strangers[0][turn : turn + 2] + strangers[1][turn : turn + 2 - own]


def skill(figure, family, strength):
    form = 1 + (strength >= 270) + (strength >= 540)
    return family * 10000 + (figure - 1) % 100 % 12 * 100 + 100 + form * 10


def resonance(fighters):
    """Three or more of one race strengthen each other; a chief is alone."""
    fighters = set(fighters)
    for each in {race(figure) for figure in fighters}:
        count = sum(race(figure) == each for figure in fighters)
        if count >= 3:
            return each * 10 + count
    return 0


def worn(strength):
    """The talismans of a chief: none at first, one of each kind in the end."""
    star = min(5, 1 + int(strength) // 160)
    chosen = []
    for kind, start in (("1", 60), ("2", 200), ("3", 400)):
        if strength >= start:
            ids = [int(cells["id"]) for cells in talismans if cells["pos"] == kind]
            chosen.append(ids[int(strength) // 20 % len(ids)])
    return [(talisman, talisman * 1000 + 100 * (star - 1)) for talisman in chosen]


class Groups:
    """The rows of MonsterConfig."""

    def __init__(self):
        self.table = Table("MonsterConfig")

    def put(self, key, name, figure, strength, mates=(), chief=False, tower=False):
        """A team, whose first is the figure shown, or a chief, who fights alone with the skills of a team."""
        if chief:
            size = min(TEAM, 2 + int(strength) // 200)
            mates = kin(figure)[:size]
            fighters = [figure] * size
            skills = [skill(mate, SEASONED if i else CHIEF, strength) for i, mate in enumerate(mates)]
        else:
            team = list(dict.fromkeys([figure, *mates, *kin(figure)]))
            fighters = team[: min(TEAM, 2 + int(strength) // 40)]
            skills = [skill(fighter, SEASONED if strength >= 400 else COMMON, strength) for fighter in fighters]
        grade = min(10, 1 + int(strength) // 80)  # of soldiers; their levels are those of the player's own
        self.table.put(
            key, name, str(figure), str(figure), int(chief), 32 + 2 * max(0, round(strength) - 7),
            [(grade, 90 + 10 * round(strength))],
            (1, 1, 2, 3, 4, 5, 6, 7, 8, 10, 12)[grade], (0, 0, 0, 0, 0, 1, 2, 3, 4, 6, 8)[grade],
            worn(strength) if chief else [], [],
            resonance(fighters) + (100 if tower else 0), list(zip(fighters, skills)),
        )

    def save(self):
        self.table.save()
