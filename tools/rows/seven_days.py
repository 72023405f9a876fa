#!/usr/bin/env python3
"""The event of a server's first fourteen days: what belongs to each day, the prizes of its ranking and the offer that the
shop makes. Names, icons and rules of the days are written in ActivitySevenConfig itself."""

from table import Table
from worth import nice, worth_of_item

DAYS_A_WEEK = 7
LAST_DAY = 14
FIRST_OFFER = 1015

# Prizes of the first place; what all ranked get, and how much of it the last of them; the offer: item, pieces, purchases.
DAYS = (
    ([(7, 15203, 1), (17, 180353, 1)], (7, 10095), 10, (10131, 1, 2)),
    ([(7, 12111, 1), (17, 180351, 1)], (7, 10250), 5, (10250, 10, 3)),
    ([(7, 15203, 1), (17, 180354, 1)], (7, 10302), 5, (10302, 5, 3)),
    ([(7, 12103, 1), (17, 180352, 1)], (7, 10206), 10, (10112, 1, 3)),
    ([(17, 180451, 1), (17, 180452, 1)], (7, 10125), 20, (10132, 1, 2)),
    ([(7, 15203, 1), (7, 10207, 60)], (7, 10207), 3, (10207, 30, 2)),
    ([(7, 12202, 1), (17, 180453, 1)], (7, 10207), 5, (10208, 20, 3)),
    ([(7, 23014, 1), (1, 12, 3000)], (7, 10101), 300, (10229, 1, 5)),
    ([(7, 32022, 60), (7, 10127, 60)], (7, 32012), 10, (10127, 20, 3)),
    ([(7, 12206, 1), (1, 6, 3000)], (7, 10113), 5, (10114, 20, 3)),
    ([(7, 23024, 1), (7, 10126, 200)], (7, 10125), 30, (10126, 20, 3)),
    ([(7, 15203, 1), (7, 10303, 20)], (7, 10305), 5, (10306, 1, 5)),
    ([(7, 12211, 1), (1, 4, 5000)], (1, 4), 300, (10283, 1, 3)),
    ([(7, 12301, 1), (17, 180553, 1)], (7, 10208), 5, (10208, 40, 3)),
)
# First and last place, silver, and how often the least share.
BRACKETS = (
    (1, 1, 500000, 0),
    (2, 2, 400000, 8),
    (3, 3, 300000, 6),
    (4, 5, 200000, 4),
    (6, 10, 100000, 2),
    (11, 20, 50000, 1),
)

event = Table("ActivitySevenConfig")
shop = Table("ShopConfig")
for day, (prizes, (type, id), least, (item, pieces, purchases)) in enumerate(DAYS, 1):
    offer = FIRST_OFFER + day - 1
    event.put(
        day,
        like=event.rows[str(day)],
        act_flag=int(day > DAYS_A_WEEK),
        activity_id_1=40 + day,
        activity_id_2=70 + day,
        start_date=day,
        rank_id=100 + day,
        shop_id=offer,
        email_id=89 + day,
        rank_award=[
            (first, last, [*prizes, (1, 1, silver)] if first == 1 else [(1, 1, silver), (type, id, least * share)])
            for first, last, silver, share in BRACKETS
        ],
    )
    price = worth_of_item(item) * pieces
    shop.put(
        id=offer,
        item_id=item,
        num=pieces,
        price=[(1, 11, nice(price))],
        discount_price=[(1, 11, nice(price / 2))],
        reset_type=2,
        person_times=purchases,
        type=2,
        start_time=day,
        end_time=LAST_DAY,
        recommend_type=1,
        order=offer,
        is_use=1,
        batch_buy=1,
    )
event.save()
shop.save()
