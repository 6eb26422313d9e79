/*
 * Compares the ids that the game saves today with the list of ids already released. FindErrors
 * turns the list into one array per table, lets Ids collect today's ids from the csv tables, the
 * save-variables folder and DataValue.All, and reports each released id that today's data lacks,
 * whatever the version is. New ids are reported only when App.Version differs from Version, as
 * lines in the format of ReleasedIds. List and Ids must write an id in the same way, so a change
 * to the format in Ids makes released ids count as missing.
 */
namespace Fernhallow.Tests;

/// <summary>
/// Checks that no released id changes. Saves contain these ids, so a renamed hat would disappear from every wardrobe. The tables mark the
/// columns with saved ids.
/// </summary>
public sealed class SavedIds : IContentCheck
{
    /// <summary>The latest version whose ids are listed below. A new version must add its new ids, as players will save them too.</summary>
    private const string Version = "1.1.0";

    /// <summary>
    /// Each line holds a table name and then its ids, parted by single spaces, so no id may contain
    /// a space. A table can take several lines, which are joined from top to bottom. Slashes join
    /// the parts of an id, as in 1/AcornChess. Keep the ids in the order of their table, because
    /// the place reported for a missing id is derived from the id found before it.
    /// </summary>
    private const string ReleasedIds = """
        accessories none flower kerchief beanie straw-hat glasses acorn leaf-crown pot mushroom snail fireflies rainbow nightcap
        accessories hive
        activities 1/AcornChess 2/Picnic 3/Choir 4/BigFish 5/Treasure 6/Soup 7/Telescope 8/Trader 9/Boot 10/Queue 11/PaperBoat
        activities 12/SnowRabbits 13/Lanterns 14/Apples 15/Kite 16/Geese 17/Fireflies 18/Balloon 19/AcornChessQueen 20/PicnicPie
        activities 21/ChoirJar 22/TelescopeStar 23/Bedtime 24/NightWatch 25/MoonCatch 26/Letters 27/Egg 28/Museum 29/Sheep
        activities 30/Dough 31/Theatre 32/EggHat 33/MuseumWing 34/SheepAsleep 35/DoughBig 36/TheatreDragon 37/EggKnock
        activities 38/MuseumTheft 39/SheepCount 40/DoughHouse 41/TheatreTea 42/EggCrack 43/MuseumBack 44/TheatreAgain 45/EggHome
        activities 46/Laundry 47/Monument 48/LaundrySmall 49/MonumentFeet 50/LaundryCup 51/MonumentBench 52/LaundryHome
        activities 53/MonumentNew 54/Echo 55/Alarm 56/EchoFish 57/AlarmPancake 58/EchoSecret 59/AlarmLate 60/EchoTwo 61/AlarmHome
        activities 62/Door 63/DoorHug 64/DoorWindow 65/DoorHouse 66/Jumper 67/SmallDark 68/JumperTable 69/SmallDarkLamp
        activities 70/JumperMenu 71/SmallDarkFall 72/JumperHeart 73/SmallDarkNight 74/Seeds 75/SeedsBees 76/SeedsWind 77/SeedsPot
        activities 78/SeedsHome
        area-prices Area_02 Area_01 Area_03 Area_04 Area_05 Area_06
        buildings vado.tree lumberjack.building mushroom.building bakery.building honey.building fisher.building
        buildings carrotfield.building mill.building potter.building berryfield.building dairy.building tailor.building
        buildings tea.building lantern.building postoffice.building bench.rest tent.rest pool.rest treehouse.rest
        buildings carrots.specialbuilding gems.specialbuilding clothes.store styles.store dailytasks.specialbuilding
        buildings resources.upgrade clothes.store.site styles.store.site dailytasks.site resources.upgrade.site
        characters character.scout character.moss character.crumb character.maple character.ripple character.clover character.pip
        characters character.umber character.bramble character.daisy character.thimble character.willow character.ember
        characters character.quill
        clothes leaf stripes knit flannel sailor apron cardigan post raincoat night moth mantle patchwork beetle
        daily-tasks daily.work daily.rest daily.collect daily.tree daily.clothes daily.photo daily.first daily.first.work
        daily-tasks daily.first.collect
        essential-tasks BuildResourceUpgrade BuildClotheStore BuildDailyTasks BuildStylesStore
        eyes round smile lashes fern stars dots
        hair-colors chestnut coal wheat copper birch moss poppy brook lilac moonlight
        hair-styles sprout bob curls braids buns long fern nest
        pants patch shorts denim skirt dungarees pyjama garden toadstool petal brook ducks cloud
        resources wood mushroom bread honey fish carrot flour pot berry cheese cloth tea candle letter
        secret-words goodmorning mossyboots acorn ribbit hellooak tuesday
        skin-colors honey peach hazel cocoa mint bluebell
        star-signs SilkyNose WildRoza RawClaw FluffyPaw OrangeTail FrostyHeart GoldenWingy StarryFang BreezyFeather SilverHornlet
        star-signs IcyBeaky FroggyTail
        tips tree move upgrade wardrobe
        wardrobe-boxes ClotheBoxByAd ClotheBoxCoins ClotheBoxGems GiftBox LooksBoxByAd LooksBoxCoins LooksBoxGems
        wardrobe-stores clothes.store looks.store
        save-variables 55b5d14c/Quests:TrackedQuests a3ab1c68/Quests:TotalQuestsFinished b4e74461/DailyTasks:DailyTasksData
        save-variables 7eb5cf26/DailyRewards:DailyRewardsData 6c5ab53e/Currency:Coins 721ed337/Currency:Gems
        save-variables 1df2ad06/InventoryStoredData:InventoryItemStoredData_100
        save-variables 28634bd9/InventoryStoredData:InventoryItemStoredData_101
        save-variables 4aab6e64/InventoryStoredData:InventoryItemStoredData_102
        save-variables d63630c4/InventoryStoredData:InventoryItemStoredData_103
        save-variables 39d087fb/InventoryStoredData:InventoryItemStoredData_104 95ff026a/ADS:FreeCoinsAD 266d730a/ADS:FreeGemsAD
        save-variables 887316f5/ADS:RestRequestAdSaveData 361e7e40/User:PlayerProfile 3683d55a/User:GameplayTipsData
        save-variables e5b3e495/Level:LevelData abcdd26a/User:GameSession ba7d1143/User:CurrentVersion c3ef3f30/User:Name
        save-variables 2b193a9e/User:Date 3d69df4e/User:Days 409bda33/User:StarSign 164e5fd5/User:GreetedOn
        save-variables 1aa137ee/Activities:ActivitiesAppearDates 343be10c/Activities:SavedSnuvelActivities
        save-variables f26554ba/Activities:LastLoadedSceneDate_(Date.Now) 13c909a4/Activities:OverwrittenWaitActivity
        save-variables 9d0c5a4e/Activities:DueStories 47323f75/Activities:Scene_0 24b32d6e/Names:PlayerName fcb4ad8c/Names:Scout
        save-variables d004130b/Names:Moss 35e66444/Names:Crumb b3bb25e5/Names:Maple b3e7f784/Names:Ripple e936ad57/Names:Clover
        save-variables 4b65baac/Names:Pip 5f03ae8e/Names:Umber 4ab13abe/Names:Bramble 47b62c8c/Names:Daisy 4e88efe2/Names:Thimble
        save-variables e6aa275e/Names:Willow a35a7d58/Names:Ember ff284b08/Names:Quill ce3e47d9/Names:Tortoise
        save-variables cb35d8ad/Activities:Scene_1 7f4c1b52/Activities:Scene_2 5c72c53b/Activities:DatesOfStories
        save-variables d296c6ad/Activities:LastLetter 5f6c1a0e/Activities:NewsOfTheDay e3712983/System:Level
        save-variables 3e08594e/System:CloudID f7cc0a40/System:Hash 02e5a456/System:SaveDate 74d732f1/System:OtherCopies
        save-variables 7ca2d3b2/System:TimeTravelDate 150208d9/System:TimeTravelText 91e28a3b/Tutorial:hasFinishedTutorial
        save-variables 0a10e4e1/Tutorial:hasFinishedFirstProfile 88432b66/Tutorial:hasFinishedCarrotBuildingTutorial
        save-variables d5332885/Tutorial:hasFinishedClothingTutorial 93c1390a/Tutorial:hasFinishedDailyTasksTutorial
        save-variables deea6941/Tutorial:hasFinishedResourceUpgradeTutorial 7bed2c9d/Tutorial:Triggered_4747
        save-variables 1778a8bb/Tutorial:Finished_4747 711cbf63/Tutorial:Triggered_7182 3869da0e/Tutorial:Finished_7182
        save-variables 5b9b8512/Tutorial:Triggered_6263 4bfa8388/Tutorial:Finished_6263 e7e3b59b/Tutorial:Triggered_8110
        save-variables 73e34790/Tutorial:Finished_8110 9576509e/Tutorial:Triggered_6493 5b49d52d/Tutorial:Finished_6493
        save-variables b16b1bae/Tutorial:Triggered_6392 d4c94d22/Tutorial:Finished_6392 067f5938/Tutorial:Triggered_8738
        save-variables b883250f/Tutorial:Finished_8738 b09b126b/Tutorial:Triggered_4729 0565390e/Tutorial:Finished_4729
        save-variables a02c1e60/Tutorial:Triggered_9171 45329c3f/Tutorial:Finished_9171 251cd2b6/Tutorial:Triggered_2672
        save-variables 85e04c81/Tutorial:Finished_2672 09c8f40a/Tutorial:Triggered_5207 ef1aa41f/Tutorial:Finished_5207
        save-variables e0d76144/Tutorial:Triggered_4460 3f0b19b7/Tutorial:Finished_4460 e6045af2/Tutorial:Triggered_2243
        save-variables 7d994a15/Tutorial:Finished_2243 b35fa06f/Tutorial:Triggered_9608 311619eb/Tutorial:Finished_9608
        save-variables 8aec4c1c/Tutorial:Triggered_1857 8bff0f16/Tutorial:Finished_1857 9c761b3b/Tutorial:Triggered_6448
        save-variables 0511ae51/Tutorial:Finished_6448 a2dcab25/Tutorial:Triggered_6560 48d299e4/Tutorial:Finished_6560
        save-variables 75dae297/Tutorial:Triggered_1280 fd6bbd70/Tutorial:Finished_1280 0d96ea0f/Tutorial:Triggered_4868
        save-variables e756636e/Tutorial:Finished_4868 6ad54c6e/Tutorial:Triggered_7116 9a5bd3e4/Tutorial:Finished_7116
        save-variables bad13ab3/Tutorial:Triggered_2987 d9b3e522/Tutorial:Finished_2987 62c02cfd/Tutorial:Triggered_1016
        save-variables 66d65202/Tutorial:Finished_1016 9262b16e/Tutorial:KnowsHalfPrice 73fc246f/Tutorial:KnowsRested
        save-variables 3422f8a5/Tutorial:KnowsWardrobe a9fec12a/Tutorial:KnowsRestingGems 0c57fb56/Tutorial:KnowsLastGem
        save-variables ffe0a1d2/Tutorial:KnowsMoving fd10496c/Tutorial:MovesHouses 70aba47f/Tutorial:KnowsMoments
        save-variables 31a57aad/Tutorial:KnowsMarks 8cfad39f/Tutorial:KnowsTired ca610299/Tutorial:KnowsNoSeat
        save-variables 859dabfb/Tutorial:hasFilledHeart 192bef1a/Tutorial:hasTakenPhoto 370fc1b5/Tutorial:Knows_Area_03
        save-variables c6238566/Tutorial:Knows_Area_04 b4ccd9fe/Tutorial:Knows_Area_05 5cff4010/Tutorial:Knows_Area_06
        save-variables 5b22ef86/Tutorial:KnowsSweeping 922d243b/Tutorial:KnowsReturn a3353b83/Tutorial:KnowsHours
        save-variables 0738a23b/Tutorial:KnowsGreeting d782370e/Tutorial:KnowsThanks 934d7794/Tutorial:KnowsVisitors
        save-variables a2cf55f6/Tutorial:KnowsFinds 0454a905/Tutorial:KnowsOrder a7ff2e36/MainScene:MainSceneDataEntity
        save-variables cb97373d/MainScene:CharactersSavedData bc9b12e5/MainScene:AvatarSavedData 10942483/MainScene:RestADTimer
        save-variables 6197ab70/MainScene:SafeBox 7f4b53a4/MainScene:SafeBoxCoins f1d622e8/Timers:Special_Timers
        save-variables 47fd6429/Resources:ResourcesUpgrade 02e6d4db/Buildings:StateTutorialCarrotBuilding
        save-variables f8c803fd/Buildings:VadoTreeEndDate a44a1617/Buildings:VadoTreeIsActive
        save-variables 0927f950/Buildings:VadoTreeTotalClaimedTimes fb97ecc4/Buildings:VadoTreeDailyClaimed
        save-variables e95d6c32/Buildings:VadoTreeCanMakeSessionReset b96ccf1b/Buildings:VadoTreeCoinsOwed
        save-variables bb8aaf96/Buildings:Claims_carrots.specialbuilding cabe8583/Buildings:Claims_gems.specialbuilding
        save-variables e6b1d7c6/Buildings:Visited_clothes.store d8b63e24/Buildings:Visited_styles.store
        save-variables 619fbed8/Buildings:Visited_dailytasks.specialbuilding 02e40330/Areas:Taken_Area_03
        save-variables ceaf9ace/Areas:Taken_Area_04 4f0a6a76/Areas:Taken_Area_05 921b543c/Areas:Taken_Area_06
        save-variables 73b50205/Areas:Found_Area_03 9db8b6de/Areas:Found_Area_04 540c91a9/Areas:Found_Area_05
        save-variables 59b61de1/Areas:Found_Area_06 2de3e545/Requests:EssentialTasksSavedData
        save-variables e3220002/Requests:ExtraTasksSavedData e96585bf/Requests:RemainingRestingGems
        save-variables 76cd4ef8/Requests:EssentialTasksColdown 0da96496/Requests:ExtraTasksColdown
        save-variables fc5dbc9c/Clothes:ClothesStoreData 62b7590f/Clothes:ClotheBoxesData 70a39943/Clothes:ClothesInventory
        save-variables e80f32eb/Looks:LooksStoreData 633ba439/Looks:LooksBoxData 3047661a/Looks:LooksInventory
        InteractionAction dce04c33-b04e-511c-b0eb-6ecd9da624be 48e8abec-baa5-5e70-91fd-e9017b480376
        InteractionAction f4bcff08-6a81-58b0-81ba-7722721e7c5b 9fd476cd-abf9-5ab4-8aa1-a64be974031d
        InteractionAction 599de701-b44f-5078-901d-7e47c85c19b6 00257e08-6cc0-5e49-8f2d-63f2bcb0a0b0
        InteractionAction 2db90cb1-89fa-521c-af07-c98d03a6277d 7b1017b0-5398-58f2-aa18-2acffde9e0ab
        InteractionAction 5006c631-b9c2-59c4-a732-097818f346da 2f6ae37a-318d-520c-bae7-ec866ee465ca
        InteractionAction 0990bc50-11ec-5fed-ab5b-46b010f1b24a cb036385-3661-5db4-8a63-2c20eef1a250
        InteractionAction 96b0871d-7b8b-57ad-b8d2-c16811c30345 e041b1eb-568b-5e5a-86c3-9c27fee59d58
        InteractionAction bca121ce-27d8-5014-b719-988ab5b8b1ec cb29c934-a453-52f2-ac2e-0287d74484ef
        InteractionAction 747bbfc8-fc0c-5bc3-9de5-4ddbdc28c819 2df9ab33-d00a-548a-815b-dfe447818887
        InventoryData 1/cfa85683-fc37-564f-8542-d4aac6fd0ccc
        InventoryItemData 100/b37bb2f1-ee3b-5a6b-961d-f430216042f6/KiteString 102/4b9b4e14-e7db-5d34-9b9d-d5b081a16bc4/SecondVoice
        InventoryItemData 104/f6858cec-3ad1-59e7-96bd-b2f30dc019e5/SpareStar 101/3ae30c63-aa0e-5e0b-b660-37e379ce59b0/WarmPie
        InventoryItemData 103/b364b9b2-693f-552f-a2c6-b17406429dec/WhiteQueen
        NStoreObject 1
        NotificationData great-tree gift clothes-store suitcase construction village jar farm
        """;

    public IEnumerable<string> FindErrors()
    {
        // The first word of a line becomes the key and the rest its ids. GroupBy keeps the written
        // order, so "accessories none flower" and "accessories hive" give none, flower, hive under
        // accessories. The raw string keeps the line ends of this source file, and the split
        // expects line feeds alone: a carriage return would stick to the last id of a line.
        var released = ReleasedIds.Split('\n').Select(static l => l.Split(' ')).GroupBy(static l => l[0], static l => l[1..])
            .ToDictionary(static g => g.Key, static g => g.SelectMany(static ids => ids).ToArray());
        // Each array keeps the order in which Ids yields the rows, which the search for the place
        // of a missing id relies on. A table without rows forms no group and gets no entry.
        var today = Ids().GroupBy(static i => i.Table).ToDictionary(static g => g.Key, static g => g.ToArray());
        foreach (var (table, ids) in released)
        {
            // The indexer throws if a released table has no ids at all today, so such a table must
            // not be emptied, renamed or lose its saved columns. A group has at least one element,
            // which is why found[at] is valid from the start, with at = 0.
            var found = today[table];
            var at = 0; // position at which a missing id has to be inserted, directly behind the previous id
            foreach (var id in ids)
            {
                // The whole array is searched, so rows may change places without an error. The id
                // must be equal in full: if a row now gives 1/Chess, the released 1/AcornChess is
                // missing.
                var place = Array.FindIndex(found, f => f.Id == id);
                // Traced with today's rows a, b, c and the released ids a, x, c, y: a is found at
                // 0 and sets at to 1, so the missing x is reported at the line of b. Then c is
                // found at 2, and the cap turns 3 into 2, so the missing y is reported at c, the
                // last row. Without the cap, found[3] would be out of range. A missing id leaves
                // at unchanged, so several in a row share one place.
                if (place >= 0) at = Math.Min(place + 1, found.Length - 1);
                else yield return $"{found[at].Place}: \"{id}\" is missing. Saves of players contain this id, so it must not change";
            }
        }
        // While App.Version equals Version, ids that aren't in the list pass without an error.
        // They can still be renamed until the next version requires them to be listed.
        if (App.Version == Version) yield break;
        // Builds one line per table: its name, a space and the ids that the list lacks. A table
        // that the list doesn't know falls back to an empty array, so all its ids are new. Except
        // also drops repeated ids. If nothing is new, Join returns an empty string and the line is
        // just the name with its space, such as "tips ".
        var unknown = today.Select(t =>
            $"{t.Key} {string.Join(' ', t.Value.Select(static i => i.Id).Except(released.GetValueOrDefault(t.Key, [])))}");
        // A space at the end marks a table without new ids, so those lines are left out. The error
        // itself appears for a changed version even if no id is new, and goes away only when
        // Version is set to App.Version.
        yield return $"SavedIds.cs: version {App.Version} is new; enter it there, together with these new ids:\n"
            + string.Join('\n', unknown.Where(static u => !u.EndsWith(' ')));
    }

    /// <summary>
    /// Returns all ids that the game saves today, with file and line. If a table has several columns with saved ids, their values are
    /// joined by slashes.
    /// </summary>
    private static IEnumerable<(string Table, string Id, string Place)> Ids()
    {
        foreach (var file in Directory.GetFiles(TableFile.Folder, "*.csv").Order(StringComparer.Ordinal))
        {
            var table = Path.GetFileNameWithoutExtension(file);
            var sheet = CSVDataProcessor.ProcessData(File.ReadAllText(file));
            // Names and types are parallel: the type at position i belongs to the column name at
            // i. A column counts as saved if its type contains "saved" in lower case, so the word
            // can stand beside other text.
            var saved = sheet.parameterNames.Where((_, i) => sheet.parameterTypes[i].Contains("saved", StringComparison.Ordinal)).ToArray();
            if (saved.Length == 0) continue;
            // The values are joined in the order of the columns. Swapping two saved columns would
            // turn 1/AcornChess into AcornChess/1, and the released ids of that table would count
            // as missing.
            foreach (var row in TableFile.Read(table)) yield return (table, string.Join('/', saved.Select(row.Text)), row.SourceLocation);
        }
        foreach (var row in Directory.GetFiles(Path.Combine(GameContent.Folder, "save-variables"), "*.csv").Order(StringComparer.Ordinal)
            .SelectMany(static f => CsvFile.Read(f).Rows))
        {
            // A space would split the entry in two when the list is read, so it becomes an
            // underscore: "Names:A B" is listed as Names:A_B.
            var name = $"{row.Text("collection")}:{row.Text("name")}".Replace(' ', '_');
            // The part of the id before its first hyphen goes in front of the name, which gives
            // entries such as 6c5ab53e/Currency:Coins. Since the collection and the name belong to
            // the entry, renaming a variable counts as a changed id even if its id stays.
            yield return ("save-variables", $"{row.Text("id").Split('-')[0]}/{name}", row.SourceLocation);
        }
        // Saved values are put together per object, in the order in which DataValue.All lists
        // them, so an object with several gives one id, such as
        // 1/cfa85683-fc37-564f-8542-d4aac6fd0ccc. The text before the first dot in the first
        // value's field serves as the table name, and that value's place stands for the whole
        // object.
        foreach (var values in DataValue.All.Where(static v => v.Kind == "saved").GroupBy(static v => v.ObjectKey))
            yield return (values.First().Field.Split('.')[0], string.Join('/', values.Select(static v => v.Text)), values.First().Place);
    }
}
