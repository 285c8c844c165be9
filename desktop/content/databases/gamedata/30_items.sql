-- Currencies ----------------------------------------------------------------------------------------
INSERT INTO tb_item_normal(Id, ItemCategory, Name, Icon, InboxIcon, Type)
  WITH i(Id, Category, Name) AS (VALUES (30100001,3991,'mail'), (30100002,3992,'coin'), (30100003,3993,'ruby'),
    (30100004,3994,'key'), (30100005,3995,'stone'))
  SELECT Id, Category, 'item_' || Name, 'res/dev/ui/item/normal/img/icon_' || Name || '.png',
    'res/dev/ui/item/normal/img/icon_' || Name || '.png', CAST(Category AS TEXT) FROM i;

-- Things that switch a buff of the whole game on: 1 double speed, 2 taps by themselves.
INSERT INTO tb_item_function(Id, ItemName, Icon, InboxIcon, DurationTime, FunctionType)
  WITH f(Id, Name, Seconds, Type) AS (VALUES (30200101,'speed_30',1800,1), (30200102,'speed_60',3600,1),
    (30200201,'tap_30',1800,2), (30200202,'tap_60',3600,2), (30200902,'welcome',3600,1))
  SELECT Id, 'item_' || Name, 'res/dev/ui/item/store/img/item_' || Name || '.png', 'res/dev/ui/item/store/img/item_' || Name || '.png',
    Seconds, Type FROM f;

-- Build-ups cost copies of the thing; the last one of a grade opens the upgrade, which costs rubies.
INSERT INTO tb_item_buildup VALUES (1,5,1), (2,10,1), (3,20,2), (4,35,3), (5,60,5);

-- Weapons: three for each hero. The icon's number is the grade.
INSERT INTO tb_item_weapon(Id, WeaponName, Icon, ImageA, ImageB, WeaponNum, Hero, InboxIcon)
  WITH n(Num) AS (VALUES (1),(2),(3))
  SELECT 30210000 + (h.Id - 10100000) * 100 + Num, printf('weapon_%d_%d', h.Id - 10100000, Num),
    printf('res/dev/ui/item/weapon/img/weapon_%d_%d_', h.Id - 10100000, Num) || '%02d.png', '', '', Num, h.Id,
    printf('res/dev/ui/item/weapon/img/weapon_%d_%d_01.png', h.Id - 10100000, Num)
  FROM tb_hero h, n ORDER BY 1;
INSERT INTO tb_item_weapon_upgrade
  WITH n(Num) AS (VALUES (1),(2),(3)), g(Grade, Rubies) AS (VALUES (1,30),(2,90),(3,250),(4,700),(5,0))
  SELECT Num, Grade, Rubies * (1 + Num) / 2 FROM n, g;
INSERT INTO tb_item_weapon_stat SELECT Id, Grade, 2000 + WeaponNum * 10 + Grade FROM tb_item_weapon, grade;

-- Artifacts: six (tutorial_40420304 tells it), for the whole party.
INSERT INTO tb_item_artifact(Id, ArtifactName, Icon, InboxIcon)
  WITH n(Num) AS (VALUES (1),(2),(3),(4),(5),(6))
  SELECT 30700000 + Num, 'artifact_' || Num, 'res/dev/ui/item/artifact/img/artifact_' || Num || '_%02d.png',
    'res/dev/ui/item/artifact/img/artifact_' || Num || '_01.png' FROM n;
INSERT INTO tb_item_artifact_upgrade VALUES (1,40), (2,120), (3,320), (4,900), (5,0);
INSERT INTO tb_item_artifact_stat SELECT Id, Grade, 3000 + (Id - 30700000) * 10 + Grade FROM tb_item_artifact, grade;

-- Skins: what a hero comes in, and one to dress up. The first is not for sale; what the other costs is told by
-- ui_0005_07.
INSERT INTO tb_item_skin(Id, HeroID, SkinNum, SkinName, Icon, Skin, InboxIcon)
  WITH n(Num) AS (VALUES (1),(2))
  SELECT 30510000 + (h.Id - 10100000) * 100 + Num, h.Id, Num, printf('skin_%d_%d', h.Id - 10100000, Num),
    printf('res/dev/ui/item/skin/img/skin_%d_%d.png', h.Id - 10100000, Num), printf('skin_%02d', Num),
    printf('res/dev/ui/item/skin/img/skin_%d_%d.png', h.Id - 10100000, Num)
  FROM tb_hero h, n ORDER BY 1;
INSERT INTO tb_shop_skin(Id, ShopType, ShopItemId, Quantity, Price, ProductIconRes, PurchaseIconRes, DetailsText)
  SELECT Id + 1000000, 4, Id, SkinNum - 1, CASE SkinNum WHEN 1 THEN 50 ELSE 300 END, Icon, Icon,
    CASE SkinNum WHEN 1 THEN 'skin_own' ELSE 'skin_sale' END FROM tb_item_skin;

-- Blessings of the party, raised with rubies: 1 attack, 2 defence, 4 skills, 8 fortune.
INSERT INTO tb_item_passive(Id, StatGroupGrouping, Maximum, PassiveType, PassiveName, Icon)
  WITH p(Num, Type, Maximum) AS (VALUES (1,1,500),(2,2,500),(3,2,100),(4,1,60),(5,1,100),(6,1,200),(7,4,60),(8,4,200),(9,8,200))
  SELECT 32700001 + Num * 1000, 1200 + Num, Maximum, Type, 'passive_' || Num, 'res/dev/ui/common/icon/img/icon_passive_' || Num || '.png' FROM p;
INSERT INTO tb_item_passive_upgrade(Id, PassiveId, BuildUp, CostItemId, ItemCategory, Quantity)
  WITH RECURSIVE n(i) AS (SELECT 0 UNION ALL SELECT i + 1 FROM n WHERE i < 500)
  SELECT Id * 10 + i, Id, i, 30100003, 3993, 5 + i / 10 FROM tb_item_passive, n WHERE i <= Maximum;
