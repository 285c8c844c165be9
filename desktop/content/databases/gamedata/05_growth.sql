-- How strong things are. Everything that grows takes its numbers from the two tables here, so that
-- heroes, monsters, prices and drops keep step; they live only while the database is packed.
--
-- growth: one row a hero level.
--   Power  what a hero of this level is worth: his attack is 100 times, his health 1000 times as much.
--          Early levels double and triple him, late ones add a steady 2 in 100. It begins at 300, so
--          that the combat power, which adds up rates besides, moves with the first level already.
--   Price  coins for the step to the next level. It grows a little faster than the power, so a player
--          who is stuck finds the levels he skipped cheap, and one who runs ahead is slowed down.
-- Level 7000 is the last that can be bought; build-ups reach beyond it, and so do the monsters of the
-- last zones, who are made for a hero with everything that the game has to give.

CREATE TEMP TABLE growth(Lv INTEGER PRIMARY KEY, Power REAL, Price REAL);

WITH RECURSIVE n(Lv, Step, Dear) AS (
  SELECT 1, 1.0, 1.0
  UNION ALL SELECT Lv + 1, Step * 1.02, Dear * 1.021 FROM n WHERE Lv < 18000)
INSERT INTO growth SELECT Lv, round(300 * Lv * Step), round((15 * Lv - 5) * Dear) FROM n;

-- pace: who a player is expected to bring to a stage: how many heroes, at which level. Monsters are
-- made for him. A zone has 100 stages. The lessons of the first six leave the knight at level 10; the
-- first zone is finished at level 35, each later one is worth 23 more.
-- Monsters change at every stage of the first zone and at every tenth one later.
--   Band   the id of the monsters' rows without their kind: zone and first stage

CREATE TEMP TABLE pace(Zone INTEGER, Stage INTEGER, Band INTEGER, Lv INTEGER, Heroes REAL, PRIMARY KEY(Zone, Stage));

WITH RECURSIVE
  z(Zone) AS (SELECT 1 UNION ALL SELECT Zone + 1 FROM z WHERE Zone < 300),
  s(Stage) AS (SELECT 1 UNION ALL SELECT Stage + 1 FROM s WHERE Stage < 100)
INSERT INTO pace
  SELECT Zone, Stage, 60000000 + Zone * 1000 + CASE Zone WHEN 1 THEN Stage ELSE (Stage - 1) / 10 * 10 + 1 END,
    CASE WHEN Zone = 1 AND Stage < 7 THEN 1 + Stage / 4 WHEN Zone = 1 THEN 9 + (Stage - 7) * 26 / 93
      ELSE 35 + (Zone - 2) * 1163 / 50 + ((Stage - 1) / 10 + 1) * 23 / 10 END,
    CASE WHEN Zone > 1 THEN 3 WHEN Stage < 12 THEN 1 WHEN Stage < 30 THEN 1.8 ELSE 2.6 END
  FROM z, s;
