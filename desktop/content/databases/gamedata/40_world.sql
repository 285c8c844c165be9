-- The hedge: 300 zones of 100 stages. Ten places take turns; each has its folk and its master.

INSERT INTO tb_mob(Id, Mob, Race, Motion, OffsetY, Cooltime, BasicSkill) VALUES
  (20100101, 'mob_1_1', 1, 'res/local/spine/character/mob/race_01/', 0, 0, 1),
  (20100102, 'mob_1_2', 1, 'res/local/spine/character/mob/race_01/', 0, 0, 1),
  (20100103, 'mob_1_3', 1, 'res/local/spine/character/mob/race_01/', 0, 0, 2),
  (20100201, 'mob_2_1', 2, 'res/local/spine/character/mob/race_02/', 0, 0, 1),
  (20100202, 'mob_2_2', 2, 'res/local/spine/character/mob/race_02/', 0, 0, 2),
  (20100203, 'mob_2_3', 2, 'res/local/spine/character/mob/race_02/', 0, 0, 2);

INSERT INTO tb_boss(Id, BossName, Icon, Motion, Audio, Race, BasicSkill)
  WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n WHERE i < 10)
  SELECT 20200000 + i, 'boss_' || i, printf('res/dev/ui/common/icon/img/icon_boss_%02d.png', i),
    'res/local/spine/character/boss/boss_01/', 'SE.Char.Boss', 1 + (i - 1) % 2, 1 FROM n;

-- Places of the stages (AppearType 1). Elements: 2 physical, 4 magical; a hero's blows slip past the
-- defence of the other kind.
INSERT INTO tb_zone_setting(Id, ZoneName, Background, BGM, Race, BossId, BossAT, BossDT, EliteAT, EliteDT, AppearType)
  WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n WHERE i < 10)
  SELECT 50210000 + i, 'zone_' || i, printf('bg_zone_%02d.png', i), printf('BGM.Stage.%02d', (i - 1) % 3 + 1),
    1 + (i - 1) % 2, 20200000 + i, 2 + i % 2 * 2, 2 + (i - 1) % 2 * 2, 2, 2 + (i - 1) % 2 * 2, 1 FROM n;

-- A cleared zone leaves a workshop that goes on producing (category 5021), or a gift.
INSERT INTO tb_zone(Id, Zone, ZoneSettingId, RewardItemId, ItemCategory, Quantity, ProductionTime, ZoneName, Background)
  WITH RECURSIVE
    n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n WHERE i < 300),
    reward(Turn, Item, Category, Quantity, Seconds) AS (VALUES
      (1,30100005,5021,1,900),      (2,30100004,5021,1,1800),     (3,30200101,3012,1,0), (4,30100003,5021,1,7200),
      (5,30100003,3993,50,0),       (6,30100005,5021,1,900),      (7,30100004,3994,20,0), (8,30100004,5021,1,1800),
      (9,30100005,3995,50,0),       (0,30100003,3993,100,0))
  SELECT 50110000 + i, i, 50210001 + (i - 1) % 10, Item, Category,
    CASE Category WHEN 3012 THEN 1 ELSE Quantity * (1 + i / 50) END, Seconds, 'zone_' || (1 + (i - 1) % 10),
    printf('bg_zone_%02d.png', 1 + (i - 1) % 10)
  FROM n JOIN reward ON Turn = i % 10 ORDER BY i;

-- Monsters ----------------------------------------------------------------------------------------
-- Made for the heroes of "pace": a stage falls in seven seconds or so without the player's taps, and
-- costs the hero in front a good third of his health. The further the zone, the more is asked of
-- weapons, artifacts and blessings besides the level. Sixteen or so monsters pay for a level of the
-- party's heroes; the first stages are more generous, since the tutorial buys a level on the third.
-- MobType 1 normal, 2 elite, 3 master of the zone; the row's id is band x 10 + type. KeyRate is the
-- chance of a dungeon key in hundredths of a percent; the game server rolls it for a stage.

INSERT INTO tb_stage_level(Id, MobType, MobAT, MobDT, MobDDR, MobAS, MobHP, MobAD, CoinDrop, KeyRate)
  WITH kind(Type, Health, Attack, Speed, Defence, Coins, Keys) AS (VALUES
    (1, 1.0, 1.0, 5000, 1000, 1.0, 200), (2, 2.6, 1.6, 10000, 2000, 5.0, 1000), (3, 9.0, 2.0, 14000, 1500, 0.0, 0))
  SELECT Band * 10 + Type, Type, 2 + (z.ZoneSettingId + Type) % 2 * 2, 2 + (z.ZoneSettingId + 1) % 2 * 2, Defence, Speed,
    printf('%.0f', max(1, round(g.Power * p.Heroes * (100 + 5 * (p.Zone - 1)) * Health))),
    printf('%.0f', max(1, round(g.Power * (CASE WHEN p.Zone = 1 THEN min(60, 20 + p.Stage) ELSE 60 END) * Attack))),
    printf('%.0f', round((g.Price + 10) * p.Heroes * Coins * (CASE WHEN p.Zone = 1 AND p.Stage < 50 THEN 0.16 - p.Stage * 0.002 ELSE 0.06 END))), Keys
  FROM pace p JOIN growth g ON g.Lv = p.Lv JOIN tb_zone z ON z.Zone = p.Zone, kind
  WHERE p.Stage = p.Band % 1000 AND (Type < 3 OR p.Stage > 90)
  ORDER BY 1;

-- Six places stand on the battle ground. Every tenth stage brings elites; the hundredth the master.
INSERT INTO tb_stage(Id, Stage, ZoneId, NorStageLevelId, NorQuantity, EliteStageLevelId, EliteQuantity, BossStageLevelId)
  SELECT 51000000 + Zone * 1000 + Stage, Stage, 50110000 + Zone, Band * 10 + 1,
    CASE WHEN Stage = 100 THEN 2 WHEN Stage % 10 = 0 THEN 2 ELSE 3 + (Stage % 3 = 2) END,
    Band * 10 + 2, CASE WHEN Stage = 100 THEN 0 WHEN Stage % 50 = 0 THEN 3 WHEN Stage % 10 = 0 THEN 2 WHEN Stage % 5 = 0 THEN 1 ELSE 0 END,
    CASE Stage WHEN 100 THEN Band * 10 + 3 ELSE 0 END
  FROM pace;
