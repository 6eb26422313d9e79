namespace Fernhallow.Bench;

/// <summary>A village with a building on every plot, and with animals that walk around.</summary>
internal static class FullVillage
{
    internal const int WalkerCount = 12;

    /// <summary>Moments that can be shown at the same time, because their places don't overlap.</summary>
    private static readonly string[] _moments = ["AcornChess", "Trader", "BigFish"];

    private static readonly string[] _animals = ["figure-fox", "figure-bear", "figure-squirrel", "figure-rabbit", "figure-hedgehog"];

    internal static void Save() => Save(eachOnce: false);

    /// <summary>Saves the village. Has to be called before the village is loaded.</summary>
    /// <param name="eachOnce">True for one building of each kind, as players have it. False for a building on every plot.</param>
    internal static void Save(bool eachOnce)
    {
        var map = GridMap.Read(Path.Combine(GameContent.Folder, "map", "village.txt"));
        var houses = AssetReferencesManager.Instance.GetAssetsByType<BuildingData>().Where(static b => b.Price > 0).ToArray();
        var village = new MainSceneDataEntity();
        village.PlacedBuildingsSaveData.Add(new PlaceableObject_SaveData { DataId = BuildingIds.GreatTree });
        var free = map.Plots.OrderBy(static p => IsoGrid.Center(p.x, p.y).Length()).ToList();
        PlaceEach(houses, free, village, room: eachOnce ? 1 : 0);
        if (!eachOnce) Fill([.. houses.Where(static h => h.Size == new Vector2Int(1, 1))], free, village);
        foreach (var (id, _) in map.Areas)
            village.AddAreaSaveData(new GridArea_SaveData { Id = id, UnlockingState = UnlockingState.UNLOCKED });
        SaveManager.SetPersistentVariable("MainScene", "MainSceneDataEntity", village);
    }

    /// <summary>Starts the game in a village with one building of each kind and with all neighbours.</summary>
    internal static void Enter(HeadlessGame game)
    {
        NewGame.SkipTutorial();
        Preferences.Set("PlayerAge", 30);
        Save(eachOnce: true);
        SaveNeighbours();
        game.Restart();
        game.RunUntil(static () => Scenes.Active?.Name == MainGame.Name && FernhallowGameManager.Instance.FinishedLoading);
    }

    /// <summary>Saves all fourteen neighbours at the beginning of a day. Each wears one piece of every kind of clothing.</summary>
    internal static void SaveNeighbours()
    {
        var pieces = Resources.Load<ClothesInventoryDatabase>("ClothesInventoryDatabase")!.AvailableClothes
            .Where(static c => c.Availabilty != ClothesAvailabilty.OnlyAvatar && c.Drawing.Length > 0)
            .GroupBy(static c => c.ClothesCategory).Select(static kind => kind.ToArray()).ToArray();
        var roster = new CharactersSavedData { currentCapacity = 14 };
        foreach (var (i, row) in TableFile.Read("characters").Index())
        {
            var record = new ForestCharacter
            {
                ID = row.Text("id"), Name = row.Text("id"),
                CurrentCharacterState = (int)CharacterState.OnCooldown, RemainingRequestsToDo = 3,
                ClothesData = [.. pieces.Select(kind => kind[i % kind.Length])
                    .Select(static p => new CharacterClothesData(p.ClothesID, p.ClothesCategory.ToString()))],
            };
            roster.AddCharacter(record);
            roster.AddUnlockedCharacter(record);
        }
        SaveManager.SetPersistentVariable("MainScene", "CharactersSavedData", roster);
    }

    private static void Fill(BuildingData[] houses, IEnumerable<Vector3Int> plots, MainSceneDataEntity village)
    {
        foreach (var (i, plot) in plots.Index())
            village.PlacedBuildingsSaveData.Add(new PlaceableObject_SaveData { DataId = houses[i % houses.Length].ID, Coord = plot });
    }

    /// <summary>Places one building of each kind around the great tree.</summary>
    /// <param name="free">The free plots. The method removes the plots that it uses.</param>
    /// <param name="room">Number of plots that stay free between two buildings.</param>
    private static void PlaceEach(BuildingData[] houses, List<Vector3Int> free, MainSceneDataEntity village, int room)
    {
        foreach (var house in houses.OrderByDescending(static h => h.Size.x * h.Size.y))
        {
            var at = free.First(p => free.Count(c => Lies(c, p, house.Size, 0)) == house.Size.x * house.Size.y);
            village.PlacedBuildingsSaveData.Add(new PlaceableObject_SaveData { DataId = house.ID, Coord = at });
            free.RemoveAll(c => Lies(c, at, house.Size, room));
        }

        static bool Lies(Vector3Int cell, Vector3Int at, Vector2Int size, int margin) =>
            cell.x >= at.x - margin && cell.x < at.x + size.x + margin && cell.y >= at.y - margin && cell.y < at.y + size.y + margin;
    }

    /// <summary>Shows exactly the moments in <see cref="_moments"/>, instead of those that the game has chosen.</summary>
    internal static void ShowMoments()
    {
        SnuvelActivityLoader.UnloadAllActivities();
        var all = SnuvelActivityLoader.FindCurrentSceneActivities();
        SnuvelActivityLoader.GenerateActivities([.. all.Where(static a => _moments.Contains(a.dataName))], out _);
    }

    internal static void AddWalkers(HeadlessGame game)
    {
        for (var i = 0; i < WalkerCount; i++) game.Spawn(ComposeWalker(i));
    }

    private static SceneObject ComposeWalker(int i)
    {
        var from = IsoGrid.Center(i % 4 - 1, -1);
        return new SceneObject("Walker")
        {
            Position = from,
            Components =
            {
                new Figure { Drawing = _animals[i % _animals.Length] },
                new Stroll { Path = [from, IsoGrid.Center(2, i % 5 - 1), IsoGrid.Center(2, 4)], PauseRange = (0, 0.1f) },
            },
        };
    }
}
