/*
 * Pins what players' saves depend on: the id, type and default of saved variables, and the exact
 * JSON of saved records. The first test compares hand-written lists with the variable table that
 * SaveManager provides once the content is registered. The second fills records, writes them with
 * RecordJson and compares the whole text, so a renamed, moved or added field makes it fail. When a
 * test fails, the expected values stand for saves that already exist, so changing them to match
 * the code gives up those saves.
 */
namespace Fernhallow.Tests;

/// <summary>Checks that the names and ids in players' saves never change. Values with a changed name or id would be lost.</summary>
public class SavedNamesTests
{
    /// <summary>
    /// The text form of DateTime.MinValue, with seven digits for the fraction of a second. It is
    /// the default of the date variables.
    /// </summary>
    private const string First = "0001-01-01 00:00:00.0000000";

    /// <summary>
    /// The first list holds variables with their ids, the second those checked by name, type and
    /// default only. The tutorial entries of the second list are generated: each key above zero
    /// needs a Triggered and a Finished variable with its number, so a new key without them fails
    /// here.
    /// </summary>
    [Fact]
    public void Saved_variables_never_change_their_id_or_type_or_default()
    {
        using var game = new HeadlessGame();
        GameSetup.RegisterContent();
        (string Path, string Id, string Type, string Default)[] known =
        [
            ("MainScene:MainSceneDataEntity", "a7ff2e36-af4a-48d9-a43c-2e880f13c7e9", "Null", ""),
            ("MainScene:CharactersSavedData", "cb97373d-dcc8-4ddb-b847-310be078b83e", "Null", ""),
            ("MainScene:AvatarSavedData", "bc9b12e5-c85b-44d1-bad2-cc439a4fbb65", "Null", ""),
            ("MainScene:RestADTimer", "10942483-3611-4e0a-a78d-48a23aae03d3", "DateTime", First),
            ("MainScene:SafeBox", "6197ab70-f8e7-4d73-a9d9-0285560f2c79", "DateTime", First),
            ("Timers:Special_Timers", "f1d622e8-e540-4c87-9fe6-9dca42357a29", "Null", ""),
            ("Resources:ResourcesUpgrade", "47fd6429-e2cd-427f-91a8-8025d0bddfbe", "Null", ""),
            ("Requests:EssentialTasksSavedData", "2de3e545-ad1e-481d-89b2-ce0f758d2ed7", "Null", ""),
            ("Requests:ExtraTasksSavedData", "e3220002-ea4d-454a-aa80-4d8f000bfe2d", "Null", ""),
            ("Activities:ActivitiesAppearDates", "1aa137ee-33c7-4e97-bba1-b6ea1454825f", "String", ""),
            ("Activities:SavedSnuvelActivities", "343be10c-1480-47ae-8190-288ba99815d3", "Null", ""),
            ("Activities:LastLoadedSceneDate (Date.Now)", "f26554ba-e297-4a67-8884-7d340fc6b222", "DateTime", First),
            ("Activities:OverwrittenWaitActivity", "13c909a4-f0b4-4aae-a309-578f4bbc4972", "String", ""),
            ("Clothes:ClothesStoreData", "fc5dbc9c-db00-426a-a433-bdbc050c1702", "Null", ""),
            ("Clothes:ClotheBoxesData", "62b7590f-a3f2-40bb-9696-8047b0bf941f", "Null", ""),
            ("Clothes:ClothesInventory", "70a39943-d440-42a7-9795-645404db9f14", "Null", ""),
            ("Looks:LooksStoreData", "e80f32eb-242e-48ca-8f9c-a3134e5e6e60", "Null", ""),
            ("Looks:LooksBoxData", "633ba439-e73d-42fc-b552-9d84c94308bd", "Null", ""),
            ("Looks:LooksInventory", "3047661a-f00a-404c-93f1-b04ceeac611f", "Null", ""),
            ("User:PlayerProfile", "361e7e40-cd84-46e9-b945-9a92cecdb3f8", "Null", ""),
            ("User:GameplayTipsData", "3683d55a-7f7b-47a9-a628-e4e5b891de97", "Null", ""),
            ("User:GameSession", "abcdd26a-7807-44bd-b4f2-a3000059b1a2", "Int", "0"),
            ("User:Name", "c3ef3f30-2d12-47bb-824d-eb53d1d46b3a", "String", ""),
            ("User:Date", "2b193a9e-4e8b-48db-afc0-2e3c5e04a768", "DateTime", First),
            ("User:Days", "3d69df4e-4e87-4b92-b3c0-9a9848945ee3", "Int", "0"),
            ("Level:LevelData", "e5b3e495-874c-48d3-9c2e-fcbb867a65f3", "Null", ""),
            ("Quests:TrackedQuests", "55b5d14c-a040-4688-b69f-983cd55e35a8", "Null", ""),
            ("Quests:TotalQuestsFinished", "a3ab1c68-1a0a-4dc3-bf80-6b4d3bc77013", "Int", "0"),
            ("DailyTasks:DailyTasksData", "b4e74461-937d-4903-9a80-108d5d50147f", "Null", ""),
            ("DailyRewards:DailyRewardsData", "7eb5cf26-8dd0-4611-bb90-41c92743db93", "Null", ""),
            ("ADS:FreeCoinsAD", "95ff026a-0f4a-444a-a95a-b42f9611f4e0", "Null", ""),
            ("ADS:FreeGemsAD", "266d730a-c933-4857-a194-8a1fafd557cf", "Null", ""),
            ("ADS:RestRequestAdSaveData", "887316f5-5c71-4efa-89b7-93d84626a472", "Null", ""),
            ("Tutorial:hasFinishedTutorial", "91e28a3b-9a88-47c6-8d8c-975327751534", "Bool", "False"),
        ];
        (string Path, string Type, string Default)[] named =
        [
            ("Currency:Coins", "Int", "0"), ("Currency:Gems", "Int", "0"),
            ("Buildings:StateTutorialCarrotBuilding", "Int", "0"), ("Requests:RemainingRestingGems", "Int", "5"),
            ("Requests:EssentialTasksColdown", "DateTime", First),
            ("Requests:ExtraTasksColdown", "DateTime", First), ("Activities:Scene_0", "Null", ""), ("Names:PlayerName", "String", ""),
            ("System:Level", "Int", "0"), ("System:CloudID", "String", ""),
            ("System:Hash", "String", ""), ("System:SaveDate", "DateTime", First), ("User:CurrentVersion", "String", "0.6"),
            .. ((string[])["FirstProfile", "CarrotBuildingTutorial", "ClothingTutorial", "DailyTasksTutorial", "ResourceUpgradeTutorial"])
                .Select(static n => ("Tutorial:hasFinished" + n, "Bool", "False")),
            .. Enum.GetValues<TutorialKeys>().Where(static k => k > 0)
                .SelectMany(static k => new[]
                    { ($"Tutorial:Triggered_{(int)k}", "Bool", "False"), ($"Tutorial:Finished_{(int)k}", "Bool", "False") }),
        ];
        // ToDictionary throws if two variables share a path, so a duplicate name ends the test at
        // this point.
        var table = SaveManager.SaveScritableFile.Variables.ToDictionary(
            static v => v.FullPath, static v => (v.idVariable, Type: v.idType.ToString(), v.defaultValue));
        // Both sides are built from the expected list, so the order of the table doesn't matter
        // and variables missing from the list are not reported. A variable missing from the table
        // gives an entry of nulls, and the failure then shows its path.
        Assert.Equal(known.Select(static k => (k.Path, (k.Id, k.Type, k.Default))),
            known.Select(k => (k.Path, table.GetValueOrDefault(k.Path))));
        Assert.Equal(named.Select(static n => (n.Path, n.Type, n.Default)),
            named.Select(n => (n.Path, table.GetValueOrDefault(n.Path).Type, table.GetValueOrDefault(n.Path).defaultValue)));
        // An id that isn't written down has to come out the same in every run. This fixes the
        // result of Define for one sample, so a change to how it derives ids is noticed even
        // though the second list has none.
        Assert.Equal("6ec28680-5cb2-761c-46ab-17308ae922a2", VariableTable.Define("Buildings", "Claims_turnips.farm", 0).idVariable);
    }

    [Fact]
    public void Saved_records_keep_the_names_and_the_order_of_their_fields()
    {
        using var game = new HeadlessGame();
        GameSetup.RegisterContent();
        var village = new MainSceneDataEntity();
        village.PlacedBuildingsSaveData.Add(
            new PlaceableObject_SaveData { DataId = "bench.rest", Coord = new Vector3Int(3, -1), Direction = PlaceableDirection.Left });
        // The area is given a state other than the default, so that the text below shows the
        // number saved for it.
        village.AddAreaSaveData(new GridArea_SaveData { Id = "Area_02", UnlockingState = UnlockingState.UNLOCKED });
        var text = RecordJson.Write(village);
        // The enums are saved as numbers, Left as 2 and UNLOCKED as 3, so reordering their members
        // would change the meaning of old saves. The z that wasn't given is written as 0, and
        // _data is written although nothing was assigned to it.
        Assert.Equal("""{"_placedBuildingsSaveData":[{"_coord":{"x":3,"y":-1,"z":0},"_direction":2,"_dataId":"bench.rest","_data":{"instanceID":0}}],"_gridAreasSaveData":[{"_id":"Area_02","_unlockingState":3}]}""", text);
        // The pattern matches only the end of _data, since the 0 of z is followed by a single
        // brace and a comma. The text read back thus has instanceID 77 and no id inside _data, yet
        // Data.ID must be bench.rest, which has to come from _dataId.
        Assert.Equal("bench.rest",
            RecordJson.Read<MainSceneDataEntity>(text.Replace(":0}}]", ":77}}]"))!.PlacedBuildingsSaveData[0].Data!.ID);

        // Only some fields are set, so that the text also pins how the others are saved: texts as
        // empty strings instead of null, CurrentCharacterState as -1 and the unused list as [].
        var visitors = new CharactersSavedData
        {
            currentCapacity = 4,
            savedCharacters = [new ForestCharacter
                { ID = "character.scout", Name = "Scout", ClothesData = [new CharacterClothesData("hat", "Head_Accesory1")] }],
        };
        Assert.Equal(
            """{"currentCapacity":4,"savedCharacters":[{"ID":"character.scout","Name":"Scout","CurrentBuildingID":"","FinishTaskDate":"","TaskTime":0,"RemainingRequestsToDo":0,"CurrentCharacterState":-1,"BuildingCoords":{"x":0,"y":0,"z":0},"CoinsToClaim":0,"ClothesData":[{"_ClothesID":"hat","_ClothesCategory":"Head_Accesory1"}]}],"unlockedCharacters":[]}""",
            RecordJson.Write(visitors));
    }
}
