"""The skills that members learn from their league: five kinds, one row a level."""

from table import Table

TOP_LEVEL = 60

# Kind: name, whose attribute in short and in full, its id, how much a level gives, picture, quality.
SKILLS = {
    1: ("强攻", "攻击", "攻击力", 1, 25, 101, 3),
    2: ("坚壁", "防御", "防御力", 2, 25, 102, 3),
    3: ("固元", "气血", "气血", 0, 88, 103, 3),
    4: ("灵心", "法抗", "法术抗性", 3, 25, 104, 3),
    5: ("先机", "先手", "先手值", 4, 5, 105, 4),
}


def describe(level, step, short, full):
    if level == 0:
        return f"升级后主角{short}+{step}"
    following = f"（下一级+{step * (level + 1)}）" if level < TOP_LEVEL else ""
    return f"主角{full}+{step * level}{following}"


def main():
    table = Table("LeagueSkillConfig")
    for kind, (name, short, full, attribute, step, icon, quality) in SKILLS.items():
        for level in range(TOP_LEVEL + 1):
            bonus = [(2, attribute, step * level)] if level else []
            cost = [(11, 0, 50 * max(1, level))]
            if level >= 4:
                cost.append((7, 10142 + kind, level - 3))
            table.put(kind * 10000 + level, kind, level, bonus, max(1, -(-level // 6)), cost, name,
                      describe(level, step, short, full), icon, quality)
    table.save()


if __name__ == "__main__":
    main()
