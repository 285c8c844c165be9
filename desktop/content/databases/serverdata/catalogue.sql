-- What the game server knows and the app doesn't: what is on sale and for how much, what a chest
-- holds, what the time away is worth. The content database is attached as "game".
--
-- A table with the name of a server call is that call's reply: a row is an element of its list, the
-- columns are the members, named and typed as the app reads them.

CREATE TABLE GetShopNormalList AS
  WITH s(ID, GroupType, ResetType) AS (
    SELECT Id, CASE ShopType WHEN 1 THEN 3 ELSE 2 END, 0 FROM game.tb_shop_normal WHERE Price > 0)
  SELECT s.ID AS ID, ShopType, ShopItemId AS ShopItemID, GroupType, ResetType, i.ItemCategory AS ItemCategory, Quantity, Bonus,
    3993 AS PriceCategory, Price AS OriginalPrice, 0 AS Discount, Price, s.ID % 100 AS Sorting
  FROM s JOIN game.tb_shop_normal n ON n.Id = s.ID JOIN game.vw_item i ON i.Id = n.ShopItemId ORDER BY s.ID;

-- The video's chest isn't listed for rubies (AdvertiseBuy 1); its drop code is asked all the same.
CREATE TABLE GetShopBoxList AS
  WITH b(Num, Price, BuyLimit, Video) AS (VALUES (1,0,12,1), (2,15,30,0), (3,135,5,0), (4,25,30,0))
  SELECT Num AS ID, 31600000 + Num AS ShopBoxID, 3 AS ShopType, Num AS Sorting, 0 AS GroupingID, 1 AS GroupType, 3993 AS PriceCategory,
    Price, CASE Num WHEN 4 THEN 3031 ELSE 3021 END AS ItemCategory, 1 AS BuyQuantity, BuyLimit, Video AS AdvertiseBuy, 1 AS ResetType,
    CASE Num WHEN 3 THEN 10 ELSE 0 END AS Discount, CASE Num WHEN 3 THEN 150 ELSE Price END AS OriginalPrice, 0 AS RewardType
  FROM b;
CREATE TABLE box_drop AS SELECT ShopBoxID, 1300 + ID AS DropCode FROM GetShopBoxList;

-- Group 12 is for newcomers: once each, never again. The others come back every week.
CREATE TABLE GetShopSpecialList AS
  WITH p(Id, GroupType, ResetType, Num, Price) AS (VALUES (31711001,12,0,1,40), (31711002,12,0,2,40), (31711003,12,0,3,60),
    (31704001,10,2,4,180), (31704002,10,2,5,180), (31704003,10,2,6,320))
  SELECT s.Id AS ID, ShopType, Sorting, BuyGroup, GroupType, 1 AS Quantity, 0 AS Bonus, 0 AS Discount, 1 AS SellCount, ResetType,
    0 AS ResetDay, Price, 'package_' || Num AS DetailsText, '2020-01-01T00:00:00' AS SellBegin, '2099-12-31T00:00:00' AS SellEnd,
    PackageGrouping, 3993 AS PriceCategory
  FROM p JOIN game.tb_shop_special s USING (Id) ORDER BY Sorting;

CREATE TABLE GetShopDailyListByUser AS
  WITH d(Num, Price) AS (VALUES (1,15), (2,20), (3,60))
  SELECT 31500000 + Num AS ID, 'daily_' || Num AS GroupName, 0 AS UserType, CAST(31500000 + Num AS TEXT) AS DetailsText, 5 AS ShopType,
    Num AS Sorting, 21 AS GroupType, 31713100 + Num AS PackageGrouping, 1 AS Quantity, 0 AS Bonus, 3993 AS PriceCategory, Price,
    50 AS Discount, Price * 2 AS OriginalPrice, '2020-01-01T00:00:00' AS SellBegin, '2099-12-31T00:00:00' AS SellEnd, 1 AS SellCount,
    1 AS ResetType, 0 AS ResetDay
  FROM d;

-- QuantityMax is what a quick clear pays: monsters' worth of coins, rubies, or stones.
CREATE TABLE GetDungeonLevelList AS
  SELECT l.Id AS ID, DungeonID, Difficulty, CASE ItemCategory WHEN 3992 THEN 30100002 WHEN 3993 THEN 30100003 ELSE 30100005 END AS RewardItemID,
    ItemCategory, QuantityLimit, QuantityOnce, CASE ItemCategory WHEN 3992 THEN QuantityLimit * 2 WHEN 3993 THEN QuantityLimit / 2 + (QuantityLimit + 1) / 2 * 5 ELSE QuantityLimit END AS QuantityMax,
    TimeLimit, InstantQuantity
  FROM game.tb_dungeon_level l ORDER BY l.Id;

-- Time away: an eighth of a monster's coins a second, a key every hour, for eight hours at most.
CREATE TABLE GetOffRewardList AS
  SELECT 1 AS ID, 1 AS MobRate, 8 AS CoinRate, 3600 AS KeyDuration, 1 AS KeyCount, 480 AS MaxTime, 'offline' AS Code,
    '2020-01-01T00:00:00' AS RewardBegin, '2020-01-01T00:00:00' AS UpdatedAt, '2020-01-01T00:00:00' AS CreatedAt;

-- What the letters say: the first one for everybody, the gift of a day, and what a code brings.
CREATE TABLE letter_text(Letter TEXT, LanguageID INTEGER, Subject TEXT, Body TEXT, PRIMARY KEY(Letter, LanguageID));
INSERT INTO letter_text VALUES
  ('welcome', 0, 'Welcome to the hedge', 'The gate was open, so we left you something. Come in!'),
  ('welcome', 1, '울타리에 오신 걸 환영해요', '문이 열려 있길래 작은 선물을 두고 가요. 어서 오세요!'),
  ('welcome', 6, 'ยินดีต้อนรับสู่รั้วพฤกษา', 'ประตูเปิดอยู่ เราเลยวางของขวัญไว้ให้ เข้ามาสิ!'),
  ('welcome', 7, 'Chào mừng đến với bờ giậu', 'Cổng đang mở nên chúng tôi để lại chút quà. Mời vào!'),
  ('welcome', 8, 'Selamat datang di balik pagar', 'Gerbangnya terbuka, jadi kami tinggalkan sesuatu. Masuklah!'),
  ('gift', 0, 'Gift of the day', 'Good to see you on the road today.'),
  ('gift', 1, '오늘의 선물', '오늘도 길에서 만나 반가워요.'),
  ('gift', 6, 'ของขวัญประจำวัน', 'ดีใจที่ได้พบคุณบนเส้นทางวันนี้'),
  ('gift', 7, 'Quà hôm nay', 'Rất vui được gặp bạn trên đường hôm nay.'),
  ('gift', 8, 'Hadiah hari ini', 'Senang bertemu denganmu di jalan hari ini.'),
  ('coupon', 0, 'Coupon gift', ''), ('coupon', 1, '쿠폰 선물', ''), ('coupon', 6, 'ของขวัญจากคูปอง', ''),
  ('coupon', 7, 'Quà từ mã quà tặng', ''), ('coupon', 8, 'Hadiah kupon', '');

-- What the first letter holds, and codes that pay once.
CREATE TABLE welcome_gift AS SELECT 30100003 AS ItemID, 3993 AS ItemCategory, 50 AS Quantity;
CREATE TABLE coupon(Code TEXT PRIMARY KEY, ItemID INTEGER, ItemCategory INTEGER, Quantity INTEGER);
INSERT INTO coupon VALUES ('HEDGEROW', 30100003, 3993, 30), ('ACORN', 30700001, 3031, 1);
