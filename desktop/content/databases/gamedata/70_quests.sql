-- Goals: 1 monsters, 2 elites, 3 masters, 4 hero levels, 7 zones, 9 keys, 11 videos, 12 boss battles,
-- 13 weapon upgrades; 10 fills by itself and thanks for coming. The server counts all of them itself, from
-- the calls that it answers.

CREATE TEMP TABLE goal(Type INTEGER, Name TEXT);
INSERT INTO goal VALUES (1,'monster'),(2,'elite'),(3,'master'),(4,'level'),(7,'zone'),(9,'key'),(10,'visit'),(11,'video'),(12,'battle'),(13,'upgrade');

INSERT INTO tb_quest_daily(Id, GoalType, GoalQuantity, RewardItemId, ItemCategory, RewardQuantity, Description, Icon)
  WITH q(Type, Goal, Item, Category, Reward) AS (VALUES (10,1,30100003,3993,5), (1,200,30100003,3993,5), (2,15,30100005,3995,10),
    (4,20,30100003,3993,5), (9,5,30100004,3994,5), (12,2,30100003,3993,10), (3,2,30100005,3995,15), (11,1,30100003,3993,5))
  SELECT 33100000 + Type, Type, Goal, Item, Category, Reward, 'quest_' || Name, 'res/dev/ui/quest/img/quest_' || Name || '.png'
  FROM q JOIN goal USING (Type);

INSERT INTO tb_quest_achieve(Id, GoalType, ItemCategory, MaxDifficulty, Description, Icon)
  SELECT 33200000 + Type, Type, 3993, 12, 'achieve_' || Name, 'res/dev/ui/quest/img/quest_' || Name || '.png'
  FROM goal WHERE Type IN (1,2,3,4,7,9,12,13);
INSERT INTO tb_quest_achieve_level(Id, AchieveId, Difficulty, GoalQuantity, RewardQuantity)
  WITH step(Difficulty, Times) AS (VALUES (1,1),(2,3),(3,6),(4,10),(5,20),(6,40),(7,80),(8,160),(9,300),(10,600),(11,1200),(12,3000)),
    first(Type, Goal) AS (VALUES (1,100),(2,10),(3,1),(4,25),(7,1),(9,10),(12,1),(13,1))
  SELECT 33300000 + Type * 100 + Difficulty, 33200000 + Type, Difficulty,
    -- No goal lies beyond the 300 zones, or the 72 upgrades that all weapons together have.
    CASE Type WHEN 7 THEN min(Goal * Times, 300 - 12 + Difficulty) WHEN 13 THEN min(Goal * Times, 72 - 12 + Difficulty) ELSE Goal * Times END,
    5 + 5 * Difficulty
  FROM first, step ORDER BY 1;

INSERT INTO tb_gamecenter_achievement VALUES ('hedge.first.zone',7,1), ('hedge.tenth.zone',7,10), ('hedge.hundredth.zone',7,100),
  ('hedge.thousand.monsters',1,1000), ('hedge.million.monsters',1,1000000), ('hedge.first.master',3,1);

-- Attendance: a newcomer's week, then four weeks that begin again. Every seventh day counts double.
INSERT INTO tb_daily_part VALUES (1,7,0,'2020-01-01T00:00:00','2099-12-31T00:00:00'), (2,28,1,'2020-01-01T00:00:00','2099-12-31T00:00:00');
INSERT INTO tb_daily_gift(ID, PartID, DayCount, GiftNo, ItemID, ItemCategory, Quantity)
  WITH RECURSIVE n(Day) AS (SELECT 1 UNION ALL SELECT Day + 1 FROM n WHERE Day < 28),
    gift(Turn, Item, Quantity) AS (VALUES (1,30100003,10),(2,30100005,15),(3,30100004,10),(4,30200101,1),(5,30100003,15),(6,30700001,1),(0,30100003,40))
  SELECT 34000000 + p.ID * 100 + Day, p.ID, Day, 1, Item, (SELECT ItemCategory FROM vw_item WHERE Id = Item),
    CASE WHEN Item IN (30200101,30700001) THEN 1 ELSE Quantity * (CASE p.ID WHEN 1 THEN 2 ELSE 1 END) END
  FROM tb_daily_part p, n JOIN gift ON Turn = Day % 7 WHERE Day <= p.DailyMax ORDER BY 1;

INSERT INTO tb_rank_group_info VALUES (1,'res/dev/ui/common/icon/img/icon_rank_day.png'), (2,'res/dev/ui/common/icon/img/icon_rank_week.png'),
  (3,'res/dev/ui/common/icon/img/icon_rank_month.png');
INSERT INTO tb_type_goal SELECT Type, 'res/dev/ui/quest/img/quest_' || Name || '.png' FROM goal;
INSERT INTO tb_rank_reward_level
  WITH l(Level) AS (VALUES (1),(2),(3),(4),(5)) SELECT Level, printf('res/dev/ui/common/icon/img/icon_grade_%02d.png', Level) FROM l;

-- The months of 2019 to 2039, as the clock counts them: years since 1900, months from 0.
INSERT INTO tb_calender(Id, Year, Month, Days)
  WITH RECURSIVE n(i) AS (SELECT 0 UNION ALL SELECT i + 1 FROM n WHERE i < 251)
  SELECT i + 1, 119 + i / 12, i % 12, CAST(strftime('%d', printf('%d-%02d-01', 2019 + i / 12, i % 12 + 1), '+1 month', '-1 day') AS INTEGER) FROM n;
