-- When the parts of the game open. Zone 0 is open from the start and is never announced. A stage
-- announces a single part: tabs that come with their menu are open behind its closed door.
-- (ContentId 100000 announces a tale, 130000 asks for a word in the store.)

CREATE TEMP TABLE opening(ContentId INTEGER, Zone INTEGER, Stage INTEGER);
INSERT INTO opening VALUES
  (120000,0,0), (110000,0,0), (70000,0,0),  (51000,0,0),  (52000,0,0),  (61000,0,0),  (62000,0,0),  (21000,0,0),  (31000,0,0),
  (10000,1,7),  (11000,1,8),  (50000,1,9),  (13000,1,10), (60000,1,14), (20000,1,18), (22000,1,22),
  (23000,1,26), (30000,1,35), (12000,1,70), (40000,2,1),  (100000,2,20),(32000,2,30), (130000,3,5), (33000,3,40);

INSERT INTO tb_game_content(Id, ContentId, Zone, Stage, Icon, ContentName, SpineMotion, DetailsText)
  SELECT 43100000 + rowid, ContentId, Zone, Stage, 'res/local/sprite/side_notice/img/content_' || ContentId || '.png',
    'content_' || ContentId, '', 'content_' || ContentId FROM opening ORDER BY rowid;
INSERT INTO tb_game_content_initalize(Id, ContentId, InitalizeLocked, Icon, DetailsText)
  SELECT Id + 100000, ContentId, Zone > 0, Icon, DetailsText FROM tb_game_content WHERE ContentId NOT IN (100000, 130000);

-- Tutorials: tu_s are the first six stages, tu_c explain a part that opens, add.hero brings a hero.
-- A step shows its captions one after the other; how many there are stands behind the name.

CREATE TEMP TABLE lesson(Id INTEGER, Zone INTEGER, Stage INTEGER, Name TEXT, Steps INTEGER);
INSERT INTO lesson VALUES
  (404101,1,1,'tu_s_01',11), (404102,1,2,'tu_s_02',1), (404103,1,3,'tu_s_03',3), (404104,1,4,'tu_s_04',1), (404105,1,5,'tu_s_05',2), (404106,1,6,'tu_s_06',1),
  (404201,1,7,'tu_c_01',4), (404202,1,10,'tu_c_02',4), (404203,1,26,'tu_c_03',4), (404204,1,22,'tu_c_04',2), (404205,2,1,'tu_c_05',3),
  (404206,1,35,'tu_c_06',3), (404207,2,30,'tu_c_07',3), (404208,1,9,'tu_c_08',3), (404209,1,14,'tu_c_09',4),
  (404301,1,12,'add.hero.archer',1), (404302,1,30,'add.hero.warrior',1), (404303,2,10,'add.hero.paladin',1),
  (404304,4,10,'add.hero.witch',1), (404305,6,10,'add.hero.necromancer',1);

INSERT INTO tb_tutorial(Id, Zone, Stage, Tutorial, Description)
  WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n WHERE i < 11)
  SELECT Id * 100 + i, Zone, Stage, Name, 'tutorial_' || (Id * 100 + i) ||
    CASE WHEN Id * 100 + i IN (40410101, 40410601) THEN ',tutorial_' || (Id * 100 + i) || '_2' ELSE '' END
  FROM lesson, n WHERE i <= Steps ORDER BY 1;

-- Tales, under the numbers that the player reads. The first is the prologue.
INSERT INTO tb_scene_cartoon(Id, TutorialID, Zone, Stage, Cartoon, CartoonText, Description) VALUES
  (1, 1, 1, 1, 'res/local/spine/cartoon/prologue/', 'data/%s_tale_1.json', 'tale_1'),
  (2, 0, 2, 20, 'res/local/spine/cartoon/fireside/', 'data/%s_tale_2.json', 'tale_2');
