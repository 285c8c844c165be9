-- stats
INSERT INTO tb_stat(Id,StatType,BasicValue,BasicRate,BuildupValue,BuildupRate) VALUES
 (31001,1,100,'0',0,0),(31002,2,1000,'0',0,0),(31004,4,40000,'0',0,0),(31005,5,0,'500',0,0),(31006,6,0,'15000',0,0),(31003,3,0,'0',0,0),
 (31101,1,0,'500',0,1000),(31011,11,0,'1000',0,500);
INSERT INTO tb_stat_group(Id,GroupingId,StatId) VALUES (1,100,31001),(2,100,31002),(3,100,31003),(4,100,31004),(5,100,31005),(6,100,31006),(7,200,31101),(8,300,31011);
WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i+1 FROM n WHERE i<8000) INSERT INTO tb_stat_factor SELECT i, CAST(i AS TEXT), CAST(i AS TEXT) FROM n;
INSERT INTO tb_stat_type(Id,Code,StatName,Icon,DetailsText) VALUES (1,65,'stat_1','i','d'),(2,66,'stat_2','i','d'),(3,67,'stat_3','i','d'),(4,68,'stat_4','i','d'),(5,69,'stat_5','i','d'),(6,70,'stat_6','i','d'),(7,71,'stat_7','i','d'),(8,72,'stat_8','i','d');
-- heroes
WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i+1 FROM n WHERE i<7000) INSERT INTO tb_hero_level SELECT i, CAST(i*10 AS TEXT), CAST(i*100 AS TEXT), CAST(i*1000 AS TEXT) FROM n;
INSERT INTO tb_hero_position VALUES (1,0,0,0),(2,0,0,1),(3,0,0,2);
WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i+1 FROM n WHERE i<6)
 INSERT INTO tb_hero(Id,HeroName,Icon,Motion,StatGroupGrouping,HeroAT,HeroDT,SkinNum,BasicSkill,SkillSlotNum,DefaultWeaponItemID,DefaultSkinItemID)
 SELECT 10100000+i,'hero_'||i,'i','m/',100,2,2,1,1,0,30210000+i*100+1,30510000+i*100+1 FROM n;
WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i+1 FROM n WHERE i<12)
 INSERT INTO tb_active_skill(Id,SkillName,Icon,Motion,AnimName,AnimNum,Audio) SELECT 11000001+100*i,'skill_'||i,'i','m/','attack_%02d',3,'SE.Skill.Common' FROM n;
INSERT INTO tb_hero_active_skill(Id,ActiveSkillID,Hero,SlotNum,Grade,Cooltime,RangeType,DamageRate) SELECT h.Id*100+0, 11000001+100*(h.Id-10100000), h.Id,0,1,1000,13,2.0 FROM tb_hero h;
INSERT INTO tb_hero_active_skill(Id,ActiveSkillID,Hero,SlotNum,Grade,Cooltime,RangeType,DamageRate) SELECT h.Id*100+1, 11000001+100*(6+h.Id-10100000), h.Id,1,1,1500,13,3.0 FROM tb_hero h;
-- items
INSERT INTO tb_item_normal VALUES (30100001,3991,'n1','i','i','3991'),(30100002,3992,'n2','i','i','3992'),(30100003,3993,'n3','i','i','3993'),(30100004,3994,'n4','i','i','3994'),(30100005,3995,'n5','i','i','3995');
INSERT INTO tb_item_weapon(Id,WeaponName,Icon,WeaponNum,Hero) SELECT DefaultWeaponItemID,'w','w_%02d',1,Id FROM tb_hero;
INSERT INTO tb_item_skin(Id,HeroID,SkinNum,SkinName,Icon,Skin) SELECT DefaultSkinItemID,Id,1,'s','i','skin_01' FROM tb_hero;
INSERT INTO tb_shop_skin(Id,ShopItemId,Price) SELECT Id+1000000,Id,100 FROM tb_item_skin;
WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i+1 FROM n WHERE i<6) INSERT INTO tb_item_artifact(Id,ArtifactName,Icon,InboxIcon) SELECT 30700000+i,'a','a_%02d','a' FROM n;
WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i+1 FROM n WHERE i<5) INSERT INTO tb_item_buildup SELECT i,i*20,1 FROM n;
INSERT INTO tb_item_weapon_upgrade SELECT 1,Grade,Grade*100 FROM tb_item_buildup;
INSERT INTO tb_item_artifact_upgrade SELECT Grade,Grade*100 FROM tb_item_buildup;
INSERT INTO tb_item_weapon_stat SELECT w.Id,b.Grade,200 FROM tb_item_weapon w, tb_item_buildup b;
INSERT INTO tb_item_artifact_stat SELECT w.Id,b.Grade,200 FROM tb_item_artifact w, tb_item_buildup b;
INSERT INTO tb_item_function(Id,ItemName,Icon,DurationTime,FunctionType) VALUES (30200102,'f','i',1800,1),(30200902,'f','i',1800,1);
WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i+1 FROM n WHERE i<9) INSERT INTO tb_item_passive SELECT 32700001+1000*i,CASE i WHEN 9 THEN 300 ELSE 200 END,10,CASE WHEN i IN(1,2) THEN 1 WHEN i IN(3,5) THEN 2 WHEN i IN(7,8) THEN 4 ELSE 8 END,'p','i' FROM n;
WITH RECURSIVE n(i) AS (SELECT 0 UNION ALL SELECT i+1 FROM n WHERE i<10) INSERT INTO tb_item_passive_upgrade SELECT p.Id*100+i,p.Id,i,30100003,3993,10*(i+1) FROM tb_item_passive p, n;
-- world
INSERT INTO tb_mob(Id,Mob,Race,Motion) VALUES (20100001,'mob_1',1,'m/');
INSERT INTO tb_boss(Id,BossName,Icon,Motion,Audio) VALUES (20200001,'boss_1','i','m/','SE.Char.Boss.Common');
INSERT INTO tb_zone_setting(Id,ZoneName,Background,BGM,BossId,AppearType) VALUES (50210001,'zone_1','bg_01.png','BGM.Stage01',20200001,1),(50220001,'zone_b1','bg_01.png','BGM.Boss01',20200001,2);
WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i+1 FROM n WHERE i<300)
 INSERT INTO tb_zone(Id,Zone,ZoneSettingId,RewardItemId,ItemCategory,Quantity,ProductionTime,ZoneName,Background)
 SELECT 50110000+i,i,50210001,30100003+i%3,CASE i%5 WHEN 0 THEN 3993+i%3 ELSE 5021 END,1,CASE i%5 WHEN 0 THEN 0 ELSE 3600 END,'zone_1','bg_01.png' FROM n;
INSERT INTO tb_stage_level(Id,MobType,MobHP,MobAD,CoinDrop) SELECT Zone*10+1,1,'1'||substr('000000000000',1,Zone/30),'10','5' FROM tb_zone;
INSERT INTO tb_stage_level(Id,MobType,MobHP,MobAD,CoinDrop) SELECT Zone*10+2,2,'10'||substr('000000000000',1,Zone/30),'20','50' FROM tb_zone;
INSERT INTO tb_stage_level(Id,MobType,MobHP,MobAD,CoinDrop) SELECT Zone*10+3,3,'100'||substr('000000000000',1,Zone/30),'50','500' FROM tb_zone;
WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i+1 FROM n WHERE i<100) INSERT INTO tb_stage SELECT z.Zone*1000+i,i,z.Id,z.Zone*10+1,3,z.Zone*10+2,CASE WHEN i%10=0 THEN 1 ELSE 0 END,CASE i WHEN 100 THEN z.Zone*10+3 ELSE 0 END FROM tb_zone z, n;
INSERT INTO tb_drop VALUES (1,101,1),(2,101,2); INSERT INTO tb_drop_group VALUES (1,10000,30100005,5),(2,3000,30700001,1);
INSERT INTO tb_boss_battle_level(Id,ZoneSettingId,Rank,Lv,DropCode,EliteQuantity) VALUES (21100001,50220001,1,1,101,2),(21100002,50220001,2,50,101,2);
WITH RECURSIVE n(i) AS (SELECT 0 UNION ALL SELECT i+1 FROM n WHERE i<6) INSERT INTO tb_dungeon_daily_info(Id,DayType,EnterLimit) SELECT 40210001+i,i,3 FROM n;
INSERT INTO tb_dungeon_daily_level(ID,DungeonID,DropCode,ZoneSettingID) SELECT Id+10000,Id,101,50220001 FROM tb_dungeon_daily_info;
INSERT INTO tb_dungeon_info(Id,DungeonType,EnterLimit,Background,BGM) VALUES (1,1,3,'b','B'),(2,2,3,'b','B'),(3,3,3,'b','B');
INSERT INTO tb_dungeon_level(Id,DungeonID,Difficulty,ItemCategory,QuantityLimit,QuantityOnce,TimeLimit) SELECT d.Id*10+b.Grade,d.Id,b.Grade,3993,100,500,30 FROM tb_dungeon_info d, tb_item_buildup b WHERE b.Grade<5;
-- shop etc
INSERT INTO tb_shop_normal(Id,ShopItemId,Price) VALUES (31400101,30100003,0),(31400102,30200102,50);
INSERT INTO tb_package_group VALUES (1,31713003,30100003,3993,10);
INSERT INTO tb_shop_special(Id,PackageGrouping) VALUES (31711001,31713003);
INSERT INTO tb_shop_daily(Id) VALUES (31500001);
INSERT INTO tb_shop_box(Id,Motion,Skin) VALUES (31600001,'m/','default');
INSERT INTO tb_advertise_reward(Id,RewardType,LimitTime,ItemId,Quantity,Icon) VALUES (1,1,60,31400101,10,'%s'),(2,2,60,31400301,10,''),(3,3,60,31600001,1,'%s');
INSERT INTO tb_reward_action VALUES (1,1,1,30100003,3993);
INSERT INTO tb_daily_part VALUES (1,7,0,'2020-01-01T00:00:00','2099-12-31T00:00:00'),(2,28,1,'2020-01-01T00:00:00','2099-12-31T00:00:00');
WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i+1 FROM n WHERE i<28) INSERT INTO tb_daily_gift SELECT p.ID*100+i,p.ID,i,1,30100003,3993,i FROM tb_daily_part p, n WHERE i<=p.DailyMax;
INSERT INTO tb_quest_daily(Id,GoalType,GoalQuantity) VALUES (1,1,50),(2,2,5),(3,4,10),(4,10,1);
INSERT INTO tb_quest_achieve(Id,GoalType,MaxDifficulty) VALUES (1,1,3),(2,7,3);
INSERT INTO tb_quest_achieve_level SELECT a.Id*10+b.Grade,a.Id,b.Grade,b.Grade*100,10 FROM tb_quest_achieve a, tb_item_buildup b WHERE b.Grade<=a.MaxDifficulty;
INSERT INTO tb_rank_group_info VALUES (1,'i'),(2,'i'),(3,'i');
WITH RECURSIVE n(i) AS (SELECT 0 UNION ALL SELECT i+1 FROM n WHERE i<252) INSERT INTO tb_calender SELECT i+1,119+i/12,i%12,CASE i%12 WHEN 1 THEN 28+((119+i/12)%4=0) WHEN 3 THEN 30 WHEN 5 THEN 30 WHEN 8 THEN 30 WHEN 10 THEN 30 ELSE 31 END FROM n;
INSERT INTO tb_game_content(Id,ContentId,Zone,Stage) VALUES (1,10000,1,1),(2,20000,1,5);
INSERT INTO tb_game_content_initalize(Id,ContentId) VALUES (1,10000),(2,20000);
INSERT INTO tb_tutorial VALUES (40410101,1,1,'tu_s_01','tu_s_0101');
INSERT INTO tb_scene_cartoon VALUES (1,1,1,1,'m/','t','d');
INSERT INTO tb_buff(Id,Type,TimeLeft,StatGroupGrouping) VALUES (11300001,2,10,200);
INSERT INTO tb_event_buff(Id,BuffID,ExcuteDay) VALUES (1,11300001,0);
INSERT INTO tb_formation VALUES (10000001); INSERT INTO tb_journey_info(Id) VALUES (1); INSERT INTO tb_journey_level(Id,JourneyID) VALUES (1,1);
INSERT INTO tb_type_goal VALUES(1,'i'); INSERT INTO tb_rank_reward_level VALUES(1,'i'); INSERT INTO tb_gamecenter_achievement VALUES('x',1,1); INSERT INTO tb_dungeon(Id,MobImage) VALUES(1,'x');
