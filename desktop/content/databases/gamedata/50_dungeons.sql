-- Drops -------------------------------------------------------------------------------------------
-- A code has entries, each entry is one draw from a group. A draw rolls 1 to 10000 and picks evenly
-- among the items whose rate is not below the roll. Groups: 1 stones, 2 rubies, 3 keys, 4 artifacts,
-- 5 an artifact for sure, 11-16 weapons of a hero, 21-23 weapons of any hero by number, 24 a rare one.

CREATE TEMP TABLE drops(Code INTEGER, Grouping INTEGER);

INSERT INTO tb_drop_group VALUES
  (1,10000,30100005,5), (1,2500,30100005,15), (1,300,30100005,60),
  (2,6000,30100003,3), (2,1500,30100003,10), (2,100,30100003,50),
  (3,5000,30100004,2), (3,800,30100004,6);
INSERT INTO tb_drop_group SELECT 4, 2500, Id, 1 FROM tb_item_artifact;
INSERT INTO tb_drop_group SELECT 5, 10000, Id, 1 FROM tb_item_artifact;
INSERT INTO tb_drop_group SELECT 24, CASE WeaponNum WHEN 2 THEN 10000 ELSE 3000 END, Id, 1 FROM tb_item_weapon WHERE WeaponNum > 1;
INSERT INTO tb_drop_group SELECT 10 + Hero - 10100000, CASE WeaponNum WHEN 1 THEN 6000 WHEN 2 THEN 2500 ELSE 700 END, Id, 1 FROM tb_item_weapon;
INSERT INTO tb_drop_group SELECT 20 + WeaponNum, CASE WeaponNum WHEN 1 THEN 10000 WHEN 2 THEN 5000 ELSE 2000 END, Id, 1 FROM tb_item_weapon;

-- Boss battles: the masters that don't wait at the end of a zone (AppearType 2). Each has ten ranks; a
-- rank asks for a hero level and costs keys. Enough damage opens the boss for a while (WeakPoint).

INSERT INTO tb_zone_setting(Id, ZoneName, Background, BGM, Race, BossId, BossAT, BossDT, EliteAT, EliteDT, AppearType)
  WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n WHERE i < 5)
  SELECT 50220000 + i, 'lair_' || i, printf('bg_lair_%02d.png', i), 'BGM.Boss.01', 1 + i % 2, 20200000 + i * 2,
    2 + i % 2 * 2, 4 - i % 2 * 2, 2, 4 - i % 2 * 2, 2 FROM n;

-- What a rank or a day's dungeon asks of three heroes of its level, who have a minute.
CREATE TEMP TABLE trial AS
  SELECT Lv, printf('%.0f', round(Power * 300 * 14)) BossHP, printf('%.0f', round(Power * 100)) BossAD,
    printf('%.0f', round(Power * 300 * 1.5)) EliteHP, printf('%.0f', round(Power * 60)) EliteAD, printf('%.0f', round(Power * 300 * 3)) WeakPoint
  FROM growth;

INSERT INTO tb_boss_battle_level(Id, ZoneSettingId, Lv, Rank, Quantity, BattleTime, DropCode, DetailsText, WeakTime, WeakPoint,
    BossHP, BossAD, BossAS, BossDDR, EliteQuantity, EliteHP, EliteAD, EliteAS, EliteDDR)
  WITH RECURSIVE
    b(Boss) AS (SELECT 1 UNION ALL SELECT Boss + 1 FROM b WHERE Boss < 5),
    r(Rank, Lv) AS (VALUES (1,15),(2,30),(3,50),(4,80),(5,120),(6,180),(7,270),(8,400),(9,600),(10,900)),
    l AS (SELECT Boss, Rank, Lv + (Boss - 1) * 10 AS Asked FROM b, r)
  SELECT 21100000 + Boss * 100 + Rank, 50220000 + Boss, Asked, Rank, 1 + Rank / 3, 60, 1100 + Rank, 'lair_text_' || Boss, 6, WeakPoint,
    BossHP, BossAD, 14000, 1500, 2 + (Rank > 4), EliteHP, EliteAD, 8000, 1000
  FROM l JOIN trial ON trial.Lv = Asked ORDER BY 1;
INSERT INTO drops SELECT 1100 + Rank, Grouping FROM (SELECT DISTINCT Rank FROM tb_boss_battle_level),
  (SELECT 1 Grouping, 1 FromRank UNION ALL SELECT 4, 1 UNION ALL SELECT 21, 1 UNION ALL SELECT 2, 2 UNION ALL SELECT 22, 4
   UNION ALL SELECT 4, 5 UNION ALL SELECT 23, 7 UNION ALL SELECT 1, 8) WHERE FromRank <= Rank;

-- The dungeon of the day: each weekday (0 Sunday) favours one hero's weapons, Sunday the artifacts.
INSERT INTO tb_dungeon_daily_info(Id, DayType, EnterLimit)
  WITH RECURSIVE n(i) AS (SELECT 0 UNION ALL SELECT i + 1 FROM n WHERE i < 6) SELECT 40210001 + i, i, 3 FROM n;
INSERT INTO tb_dungeon_daily_level(ID, DungeonID, Rank, Lv, DropCode, BattleTime, WeakPoint, WeakTime, Icon, BossHP, BossAD, BossAS, BossDDR,
    EliteQuantity, EliteHP, EliteAD, EliteAS, EliteDDR, ZoneSettingID)
  WITH r(Rank, Asked) AS (VALUES (1,20),(2,60),(3,130),(4,260),(5,500))
  SELECT 40220000 + DayType * 100 + Rank, Id, Rank, Asked, 1200 + DayType * 10 + Rank, 60, '0', 0,
    printf('res/dev/ui/common/icon/img/icon_boss_%02d.png', DayType + 1), BossHP, BossAD, 14000, 1500, 4, EliteHP, EliteAD, 8000, 1000,
    50220001 + DayType % 5
  FROM tb_dungeon_daily_info, r JOIN trial ON trial.Lv = Asked ORDER BY 1;
INSERT INTO drops
  SELECT 1200 + DayType * 10 + Rank, CASE DayType WHEN 0 THEN 4 ELSE 10 + DayType END
    FROM tb_dungeon_daily_info, (SELECT 1 Rank, 1 Draws UNION ALL SELECT 2,2 UNION ALL SELECT 3,3 UNION ALL SELECT 4,4 UNION ALL SELECT 5,5),
      (SELECT 1 n UNION ALL SELECT 2 UNION ALL SELECT 3 UNION ALL SELECT 4 UNION ALL SELECT 5) WHERE n <= Draws
  UNION ALL SELECT 1200 + DayType * 10 + Rank, 1 FROM tb_dungeon_daily_info, (SELECT 1 Rank UNION ALL SELECT 2 UNION ALL SELECT 3 UNION ALL SELECT 4 UNION ALL SELECT 5);

-- Chests of the shop: 1301 for a video, 1302 a weapon, 1303 ten of them, 1304 an artifact.
INSERT INTO drops VALUES (1301,1),(1301,2),(1301,3), (1302,21), (1303,24), (1304,5);
INSERT INTO drops WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n WHERE i < 9) SELECT 1303, 21 FROM n;

INSERT INTO tb_drop SELECT 70000000 + rowid, Code, Grouping FROM drops ORDER BY Code, Grouping;

-- Treasure dungeons: 1 coins, 2 rubies, 3 stones, in four steps. The kill limit is
-- QuantityLimit x 1000 / QuantityOnce: coins carry QuantityOnce thousandths of a monster's drop;
-- crows are counted one by one; the stone breaks in five faces of five steps.
INSERT INTO tb_dungeon_info(Id, DungeonType, EnterLimit, DungeonIcon, Background, Motion, BGM) VALUES
  (1,1,3,'res/dev/ui/menu/dungeon/img/icon_treasure_coin.png','bg_treasure_coin.png','res/local/spine/dungeon/coin/fever/','BGM.Treasure.01'),
  (2,2,2,'res/dev/ui/menu/dungeon/img/icon_treasure_ruby.png','bg_treasure_ruby.png','res/local/spine/dungeon/ruby/crow/','BGM.Treasure.01'),
  (3,3,3,'res/dev/ui/menu/dungeon/img/icon_treasure_stone.png','bg_treasure_stone.png','res/local/spine/dungeon/stone/stone/','BGM.Treasure.01');

INSERT INTO tb_dungeon_level(Id, DungeonID, Difficulty, ItemCategory, QuantityLimit, QuantityOnce, TimeLimit, InstantQuantity,
    MoveSpeed, RespawnPoint, RespawnTimeMin, RespawnTimeMax, RespawnTimeGap, Icon, MobSkin, Audio, ActionGuide)
  WITH l(Type, Step, Category, Quantity, Once, Seconds, Rubies, Flight, Soonest, Latest, Skin, Guide) AS (VALUES
    (1,1,3992,60,1000,30,10,0,0,0,'skull',''),      (1,2,3992,120,1500,30,15,0,0,0,'skull_02',''),
    (1,3,3992,240,2500,30,20,0,0,0,'skull_03',''),  (1,4,3992,400,4000,30,30,0,0,0,'skull_04',''),
    (2,1,3993,12,1000,60,10,260,60,140,'crow_01',''),(2,2,3993,16,1000,60,15,230,50,120,'crow_02',''),
    (2,3,3993,20,1000,60,20,200,40,110,'crow_03',''),(2,4,3993,25,1000,60,30,175,35,100,'crow_04',''),
    (3,1,3995,20,160,40,10,0,0,0,'hammer_01','swipe_01'),(3,2,3995,30,200,40,15,0,0,0,'hammer_02','swipe_02'),
    (3,3,3995,42,240,40,20,0,0,0,'hammer_03','swipe_03'),(3,4,3995,60,300,40,30,0,0,0,'hammer_04','swipe_04'))
  SELECT 41100000 + Type * 100 + Step, Type, Step, Category, Quantity, Once, Seconds, Rubies, Flight, 1, Soonest, Latest, 10,
    printf('res/dev/ui/menu/dungeon/img/icon_treasure_%d_%d.png', Type, Step), Skin,
    CASE Type WHEN 1 THEN 'SE.Char.Mob.Dungeon.Coin' ELSE '' END, Guide FROM l ORDER BY 1;

INSERT INTO tb_dungeon(Id, EnterLimit, DungeonIcon, MobImage, Background)
  SELECT Id, EnterLimit, DungeonIcon, MobImage, Background FROM tb_dungeon_info
    JOIN (SELECT 1 i, 'skull' MobImage UNION ALL SELECT 2, 'crow' UNION ALL SELECT 3, 'stone') ON i = Id;

-- Journeys: one hero goes for a while and comes back with something (times in seconds).
INSERT INTO tb_journey_info(Id, Zone, TotalExp, Icon, Name) VALUES
  (42100001,1,100,'res/dev/ui/common/icon/img/icon_journey.png','journey_1'),
  (42100002,5,400,'res/dev/ui/common/icon/img/icon_journey.png','journey_2'),
  (42100003,10,1000,'res/dev/ui/common/icon/img/icon_journey.png','journey_3');
INSERT INTO tb_journey_level(Id, JourneyID, PlayType, TotalExp, ReqTime, HeroLv, DropCode)
  WITH l(Step, Exp, Seconds, Lv) AS (VALUES (1,10,3600,10),(2,25,7200,40),(3,60,14400,80))
  SELECT Id + 100000 + Step * 100, Id, 1, Exp, Seconds, Lv * (Id - 42100000), 1100 + Step * 2 FROM tb_journey_info, l ORDER BY 1;
