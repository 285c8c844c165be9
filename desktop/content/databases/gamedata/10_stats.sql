-- Stat kinds: 1 attack, 2 health, 3 defence, 4 attack speed, 5 critical chance, 6 critical damage,
-- 7 skill cool-down, 8 skill damage, 11 coins; 14 and 15 raise the base of attack and health.
-- Rates are hundredths of a percent, times are tenths of a millisecond.

INSERT INTO tb_stat_type(Id, Code, StatName, Icon, DetailsText)
  WITH t(Id, Name) AS (VALUES (1,'ad'),(2,'hp'),(3,'dr'),(4,'as'),(5,'cr'),(6,'cd'),(7,'sc'),(8,'sd'),
    (11,'cc'),(12,'kc'),(13,'lc'),(14,'adr'),(15,'hpr'),(16,'drr'))
  SELECT Id, 64 + Id, 'stat_' || Name, 'res/dev/ui/common/stat/icon_stat_' || Name || '.png',
    printf('stattype_%04d_01', Id) FROM t;

-- A hero's attack and health are base x (level + this).
INSERT INTO tb_stat_factor SELECT Lv, printf('%.0f', Power - Lv), printf('%.0f', Power - Lv) FROM growth;

-- Groups of stats ---------------------------------------------------------------------------------
-- One line a stat: its group, kind, amount and growth per build level. The group's number is that of
-- its owner in the other scripts: heroes 1001-1006, buffs 1101-1107, passives 1201-1209, weapons
-- 2000 + number x 10 + grade, artifacts 3000 + number x 10 + grade.

CREATE TEMP TABLE stats(GroupingId INTEGER, StatType INTEGER, BasicRate INTEGER, BuildupRate INTEGER,
  BasicValue INTEGER DEFAULT 0, BuildupValue INTEGER DEFAULT 0);

-- The knight comes first: his lines carry the base values of attack, health and attack interval.
INSERT INTO stats VALUES
  (1001,1,0,0,100,0), (1001,2,0,0,1000,0), (1001,4,6000,0,40000,0);
-- The others' attack and health are a share of his.
INSERT INTO stats(GroupingId, StatType, BasicRate, BuildupRate) VALUES
  (1001,3,1500,0), (1001,5,500,0),  (1001,6,15000,0), (1001,7,0,0),    (1001,8,10000,0),  -- knight
  (1002,1,11500,0),(1002,2,6500,0), (1002,4,12000,0), (1002,3,0,0),    (1002,5,1200,0), (1002,6,17500,0), (1002,7,0,0),    (1002,8,10000,0),  -- archer
  (1003,1,13500,0),(1003,2,9000,0), (1003,4,7000,0),  (1003,3,500,0),  (1003,5,800,0),  (1003,6,20000,0), (1003,7,0,0),    (1003,8,10000,0),  -- warrior
  (1004,1,8500,0), (1004,2,14000,0),(1004,4,5000,0),  (1004,3,2500,0), (1004,5,500,0),  (1004,6,15000,0), (1004,7,5000,0), (1004,8,11000,0),  -- paladin
  (1005,1,12500,0),(1005,2,6000,0), (1005,4,6000,0),  (1005,3,0,0),    (1005,5,700,0),  (1005,6,16000,0), (1005,7,10000,0),(1005,8,13000,0),  -- witch
  (1006,1,14500,0),(1006,2,7500,0), (1006,4,4000,0),  (1006,3,300,0),  (1006,5,1000,0), (1006,6,18000,0), (1006,7,5000,0), (1006,8,12000,0),  -- necromancer
-- What a hero's skill leaves behind for a while; it grows with the skill.
  (1101,1,2000,2500), (1102,3,1500,1500), (1103,4,3000,2000), (1104,5,1500,2000),
  (1105,6,4000,2500), (1106,8,3000,2500), (1107,1,500,1000),
-- Blessings of the party, 1 to 9; the first two raise the base itself.
  (1203,3,20,10000), (1204,4,100,10000), (1205,5,20,10000), (1206,6,200,10000), (1207,7,100,10000), (1208,8,200,10000),
  (1209,11,1000,500);
INSERT INTO stats VALUES (1201,14,0,0,0,1), (1202,15,0,0,0,10);

-- A weapon gives attack, and by its number critical chance or skill damage. Each grade is worth twice
-- the one before, each build-up a tenth of the grade.
CREATE TEMP TABLE grade(Grade INTEGER, Worth INTEGER);
INSERT INTO grade VALUES (1,1),(2,2),(3,4),(4,8),(5,16);
INSERT INTO stats(GroupingId, StatType, BasicRate, BuildupRate)
  WITH w(Num, StatType, Rate) AS (VALUES (1,1,400), (2,1,600),(2,6,500), (3,1,800),(3,8,600))
  SELECT 2000 + Num * 10 + Grade, StatType, Rate * Worth, 1000 FROM w, grade;

-- Artifacts serve the whole party.
INSERT INTO stats(GroupingId, StatType, BasicRate, BuildupRate)
  WITH a(Num, StatType, Rate) AS (VALUES (1,1,300),(2,2,400),(3,6,400),(4,8,400),(5,1,200),(5,2,200),(6,1,350),(6,6,250))
  SELECT 3000 + Num * 10 + Grade, StatType, Rate * Worth, 1000 FROM a, grade;

INSERT INTO tb_stat(Id, StatType, BasicValue, BasicRate, BuildupValue, BuildupRate)
  SELECT 310000 + rowid, StatType, BasicValue, CAST(BasicRate AS TEXT), BuildupValue, BuildupRate FROM stats ORDER BY rowid;
INSERT INTO tb_stat_group SELECT 320000 + rowid, GroupingId, 310000 + rowid FROM stats ORDER BY rowid;

-- Buffs -------------------------------------------------------------------------------------------
-- Type 1 belongs to the whole game, 2 to heroes; Targets 1 is the hero who cast it, 2 the party.

INSERT INTO tb_buff(Id, Type, Targets, TimeLeft, StatGroupGrouping, BuffName, Icon, StatIcon, SkillBuffIcon, DetailsText)
  WITH b(Id, Type, Targets, TimeLeft, Grp, Name) AS (VALUES
    (11320101,2,2,8,1101,'might'), (11320201,2,1,8,1102,'bark'), (11320301,2,2,8,1103,'haste'),
    (11320401,2,1,10,1104,'hawkeye'), (11320501,2,2,8,1105,'thorns'), (11320601,2,1,10,1106,'insight'),
    (11321101,2,2,10,1101,'might'), (11310101,1,0,0,1107,'market'))
  SELECT Id, Type, Targets, TimeLeft, Grp, 'buff_' || Name, 'icon_buff_' || Name || '.png',
    'res/dev/ui/common/icon/img/icon_buff_' || Name || '.png', 'res/dev/ui/common/icon/img/icon_buff_' || Name || '.png',
    'buff_' || Name FROM b;

-- Market days: monsters carry more coins on Saturday and Sunday (6 and 0).
INSERT INTO tb_event_buff(Id, BuffID, BuffBuildUp, ExcuteDay, Icon, TitleText, DetailsText, NameKR) VALUES
  (11330001, 11310101, 20, 0, 'res/dev/ui/common/icon/img/icon_buff_market.png', 'event_market', 'event_market_text', ''),
  (11330002, 11310101, 20, 6, 'res/dev/ui/common/icon/img/icon_buff_market.png', 'event_market', 'event_market_text', '');
