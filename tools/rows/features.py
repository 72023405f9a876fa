"""What systems open with buildings and technologies."""

from table import Table

BUILDING, TECHNOLOGY = 21, 22


def features(kind, of, level):
    """The line that names the systems announced at a level; empty when there are none."""
    condition = f"{{{{{kind},{of},{level}}}}}"
    names = [row["name"] for row in SYSTEMS if row["condition"] == condition and row["need_tips"] == "1"]
    return f"开启功能：{'、'.join(names)}" if names else ""


SYSTEMS = Table("GameSystemConfig").records()
