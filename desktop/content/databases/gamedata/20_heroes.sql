-- Six wanderers of the hedge, named after what grows there. The ids are known to the code (voices,
-- tutorials, class icons).

INSERT INTO tb_hero_position VALUES (1,230,449,0), (2,108,384,1), (3,108,512,2);

INSERT INTO tb_hero(Id, HeroName, Icon, HeroImage, Motion, AttackSound, StatGroupGrouping, HeroAT, HeroDT,
    Sorting, PositionId, BasicSkill, DefaultWeaponItemID, DefaultSkinItemID)
  WITH h(Num, Name, Sound, AT, DT, Skill) AS (VALUES
    (1,'knight','Knight',2,2,1), (2,'archer','Archer',2,0,2), (3,'warrior','Warrior',2,2,1),
    (4,'paladin','Palladin',4,2,1), (5,'witch','Witch',4,4,2), (6,'necromancer','Necromancer',4,4,2))
  SELECT 10100000 + Num, 'hero_' || Name, 'res/dev/ui/common/icon/img/icon_hero_' || Name || '.png',
    'res/dev/ui/menu/hero/img/img_hero_' || Name || '.png', 'res/local/spine/character/hero/' || Name || '/',
    'SE.Char.Hero.' || Sound || '.Attack01', 1000 + Num, AT, DT, Num, CASE WHEN Num < 4 THEN Num ELSE 0 END, Skill,
    30210001 + Num * 100, 30510001 + Num * 100 FROM h;

-- A level costs its price; ten and a hundred cost their sum, to the coin. So a price has 13 digits and
-- then noughts: more would be rounded when it is added up.
CREATE TEMP TABLE price(Lv INTEGER PRIMARY KEY, Digits INTEGER, Noughts INTEGER);
INSERT INTO price SELECT Lv, substr(printf('%.0f', Price), 1, 13), max(0, length(printf('%.0f', Price)) - 13)
  FROM growth WHERE Lv <= 7100;
INSERT INTO tb_hero_level
  WITH step(Lv, Later, Digits, Noughts) AS ( -- counted in the noughts of the first
    SELECT a.Lv, b.Lv - a.Lv, b.Digits * CAST('1' || substr('000', 1, b.Noughts - a.Noughts) AS INTEGER), a.Noughts
    FROM price a JOIN price b ON b.Lv >= a.Lv AND b.Lv < a.Lv + 100 WHERE a.Lv <= 7000)
  SELECT Lv, sum(CASE Later WHEN 0 THEN Digits END) || rest, sum(CASE WHEN Later < 10 THEN Digits END) || rest, sum(Digits) || rest
  FROM (SELECT *, substr(printf('%0100d', 0), 1, Noughts) AS rest FROM step) GROUP BY Lv;

INSERT INTO tb_formation VALUES (10000001);

-- Skills ------------------------------------------------------------------------------------------
-- A hero has two: one from the start, one from level 50 on (ui_0005_09 tells it). Damage is a multiple of
-- his attack, cool time in hundredths of a second; range 13 hits one enemy, 14 a row, 15 all, 16 all with a
-- heavy blow.

CREATE TEMP TABLE skill(Num INTEGER, Name TEXT, Damage REAL, Cool INTEGER, RangeType INTEGER, BuffId INTEGER);
INSERT INTO skill VALUES
  (1,'sword_fire',3.6,1200,13,11320201),     (7,'summon_blades',2.0,1800,15,11320101),
  (2,'arrow_shower',1.6,1200,15,11320401),   (8,'icy_arrow',2.6,1600,14,11320301),
  (3,'double_slash',4.0,1200,13,11320501),   (9,'blade_dancing',2.2,1800,15,11320501),
  (4,'divine_strike',3.2,1300,13,11320201),  (10,'shield_rush',2.2,1600,14,11320201),
  (5,'lightning_call',4.2,1300,13,11320601), (11,'lightning_spear',3.0,1600,14,11320601),
  (6,'big_bear_blow',1.9,1400,16,11320101),  (12,'assassin_bear',5.5,1800,13,11320401);

INSERT INTO tb_active_skill(Id, SkillType, AnimNum, SkillName, Icon, Motion, AnimName, Skin, Audio)
  SELECT 11000001 + Num * 100, RangeType, 2, 'skill_' || Name, 'res/dev/ui/common/icon/img/icon_skill_' || Name || '.png',
    printf('res/local/spine/skill/skill_%02d/', Num), 'attack_%02d', 'damage', printf('SE.Skill.Hero.%02d', (Num - 1) % 6 + 1)
  FROM skill ORDER BY Num;

-- Build-ups make a skill stronger in fifteen steps, which take turns: damage, cool time, buff. A row tells
-- the level of each and at which build-up the next one comes (0: it was the last). What a level brings is
-- told in percents by texts/descript.txt: skill_damage_1 and so on.
CREATE TEMP TABLE skill_step(Grade INTEGER, Req INTEGER, Dam INTEGER, Cool INTEGER, Buff INTEGER,
  DamReq INTEGER, CoolReq INTEGER, BuffReq INTEGER);
INSERT INTO skill_step VALUES
  (1,0,1,1,1,5,10,20),     (2,5,2,1,1,30,10,20),    (3,10,2,2,1,30,45,20),   (4,20,2,2,2,30,45,60),
  (5,30,3,2,2,80,45,60),   (6,45,3,3,2,80,100,60),  (7,60,3,3,3,80,100,130), (8,80,4,3,3,170,100,130),
  (9,100,4,4,3,170,210,130), (10,130,4,4,4,170,210,260), (11,170,5,4,4,320,210,260), (12,210,5,5,4,320,400,260),
  (13,260,5,5,5,320,400,0), (14,320,6,5,5,0,400,0),    (15,400,6,6,5,0,0,0);

INSERT INTO tb_hero_active_skill(Id, ActiveSkillID, Hero, SlotNum, Grade, Cooltime, RangeType, RequireLevel, RequireBuildUp,
    BuffId, BuffBuildUp, DamLv, CoolLv, BuffLv, DamReq, CoolReq, BuffReq, DamageRate, DetailsText,
    DamText, CoolText, BuffText, DamNextText, CoolNextText, BuffNextText)
  SELECT 11100000 + Num * 100 + Grade, 11000001 + Num * 100, 10100001 + (Num - 1) % 6, (Num - 1) / 6, Grade,
    Cool * (21 - s.Cool_) / 20, RangeType, CASE WHEN Num > 6 THEN 50 ELSE 1 END, Req, BuffId, Buff, Dam, Cool_, Buff,
    DamReq, CoolReq, BuffReq, Damage * (3 + Dam) / 4,
    CASE Grade WHEN 1 THEN 'skill_' || Name ELSE 'skill_grade_' || Grade END,
    'skill_damage_' || Dam, 'skill_cooltime_' || Cool_, 'skill_buff_' || Buff,
    CASE DamReq WHEN 0 THEN 'skill_last' ELSE 'skill_damage_' || (Dam + 1) END,
    CASE CoolReq WHEN 0 THEN 'skill_last' ELSE 'skill_cooltime_' || (Cool_ + 1) END,
    CASE BuffReq WHEN 0 THEN 'skill_last' ELSE 'skill_buff_' || (Buff + 1) END
  FROM skill, (SELECT Grade, Req, Dam, Cool AS Cool_, Buff, DamReq, CoolReq, BuffReq FROM skill_step) s
  ORDER BY Num, Grade;
