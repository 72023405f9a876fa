"""Where an item can be bought: items name the goods of the shops that sell them."""

from table import Table

UNLISTED = "0"  # the page of what other screens sell
FIRST_ITEMS = range(10001, 10006)  # everybody knows where to get them

goods = {}
for entry in Table("ShopConfig").records():
    if entry["page"] not in ("", UNLISTED):
        goods.setdefault(entry["item_id"], []).append(int(entry["id"]))

items = Table("ItemConfig")
for key, row in items.rows.items():
    if int(key) not in FIRST_ITEMS:
        items.put(key, like=row, related_shop_id=goods.get(key))
items.save()
