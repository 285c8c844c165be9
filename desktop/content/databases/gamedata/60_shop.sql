-- What the shop can offer. Which of it is on sale, in which group and how often, is the game server's
-- to say (serverdata); prices here hold until it has answered. PurchaseName is a price in money, as
-- bundles and carts show it; they aren't on sale yet, and their texts say so. All else is paid in rubies.

INSERT INTO tb_shop_normal(Id, ShopItemId, ShopType, Price, Quantity, ProductIconRes, PurchaseIconRes, PurchaseName, DetailsText, Value)
  WITH s(Id, Item, Type, Price, Quantity, Icon) AS (VALUES
    (31400101,30100003,0,0,10,'ruby_10'),      -- what a watched video pays
    (31400201,30200101,2,20,1,'speed_30'), (31400202,30200102,2,35,1,'speed_60'),
    (31400203,30200201,2,25,1,'tap_30'),   (31400204,30200202,2,45,1,'tap_60'),
    (31400205,30100005,2,300,30,'stone_30'),(31400206,30100005,2,900,100,'stone_100'),
    (31400207,30100004,2,60,10,'key_10'),  (31400208,30100004,2,170,30,'key_30'),
    (31400401,30100005,1,2400,300,'stone_300'), (31400402,30100004,1,500,100,'key_100'))
  SELECT Id, Item, Type, Price, Quantity, 'res/dev/ui/item/store/img/item_' || Icon || '.png',
    'res/dev/ui/item/store/img/item_' || Icon || '.png',
    CASE Id WHEN 31400401 THEN '$9.99' WHEN 31400402 THEN '$4.99' ELSE CAST(Price AS TEXT) END, CAST(Id AS TEXT),
    CAST(Quantity AS TEXT) FROM s;

-- Bundles: a grouping names what is inside, and texts/descript.txt tells it. Items that switch a buff on
-- count once whatever their quantity, so they stand there one by one.
INSERT INTO tb_package_group(Id, GroupingId, PackageItemId, ItemCategory, Quantity)
  WITH p(GroupingId, Item, Quantity) AS (VALUES
    (31713001,30200102,1),(31713001,30100005,15),  (31713002,30100004,20),(31713002,30200202,1),
    (31713003,30100003,50),(31713003,30100005,15),(31713003,30700001,1),
    (31713004,30100005,30),(31713004,30200101,1),(31713004,30200102,1),
    (31713005,30100004,60),(31713005,30200201,1),(31713005,30200202,1),
    (31713006,30700002,3),(31713006,30700003,3),(31713006,30100005,40),
    (31713101,30100005,3),(31713101,30100004,5),  (31713102,30200101,1),(31713102,30100005,3),
    (31713103,30700004,1),(31713103,30100004,10))
  SELECT 31720000 + (SELECT count(*) FROM p q WHERE q.GroupingId < p.GroupingId OR (q.GroupingId = p.GroupingId AND q.Item <= p.Item)),
    GroupingId, Item, (SELECT ItemCategory FROM vw_item WHERE Id = Item), Quantity FROM p ORDER BY 1;

-- The banner shows 31711001-3 in a newcomer's first week, 31704001-3 afterwards.
INSERT INTO tb_shop_special(Id, ShopType, Sorting, BuyGroup, PackageGrouping, PackageName, ProductionRes, PurchaseName, Icon, Value)
  WITH s(Id, Sorting, BuyGroup, Grouping, Num, Price) AS (VALUES
    (31711001,1,1,31713001,1,'$0.99'),(31711002,2,2,31713002,2,'$0.99'),(31711003,3,3,31713003,3,'$1.99'),
    (31704001,4,4,31713004,4,'$4.99'),(31704002,5,5,31713005,5,'$4.99'),(31704003,6,6,31713006,6,'$9.99'))
  SELECT Id, 1, Sorting, BuyGroup, Grouping, 'package_' || Num, 'res/dev/ui/item/store/img/package_' || Num || '.png', Price,
    'res/dev/ui/item/store/img/package_' || Num || '.png', CASE WHEN Num < 4 THEN '3' ELSE '2' END FROM s;

INSERT INTO tb_shop_daily(Id, GroupName, PackageGroupName, ProductionRes, PurchaseIconRes, PurchaseName, Icon, Value)
  WITH d(Num) AS (VALUES (1),(2),(3))
  SELECT 31500000 + Num, 'daily_' || Num, 'daily_' || Num, 'res/dev/ui/item/store/img/daily_' || Num || '.png',
    'res/dev/ui/item/store/img/daily_' || Num || '.png', 'daily_' || Num, 'res/dev/ui/item/store/img/daily_' || Num || '.png', '2' FROM d;

-- Chests: the first is opened by a video, the others by rubies.
INSERT INTO tb_shop_box(Id, BoxName, ProductIconRes, PurchaseIconRes, Motion, Audio, Skin, DetailsText, Value)
  WITH b(Num) AS (VALUES (1),(2),(3),(4))
  SELECT 31600000 + Num, 'box_' || Num, 'res/dev/ui/item/store/img/box_' || Num || '.png', 'res/dev/ui/item/store/img/box_' || Num || '.png',
    'res/local/spine/box/box_01/', 'SE.UI.Box', 'box_' || Num, 'box_' || Num, CASE Num WHEN 3 THEN '10' ELSE '1' END FROM b;

-- Videos that pay: 1 rubies, 2 a double reward for the time away, 3 a chest. LimitTime in minutes.
INSERT INTO tb_advertise_reward(Id, RewardType, LimitTime, ItemId, ItemCategory, Quantity, Icon) VALUES
  (31800001,1,60,31400101,3993,10,'%s'), (31800002,2,30,31400301,3993,5,''), (31800003,3,120,31600001,0,1,'%s');
INSERT INTO tb_reward_action VALUES (1,1,10,30100003,3993), (2,3,5,30100005,3995);
