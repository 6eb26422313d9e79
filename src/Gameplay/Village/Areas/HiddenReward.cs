namespace Fernhallow;

/// <summary>Reward that lies under the fog of an area until the area is opened: a jar of coins, or a parcel with clothes.</summary>
internal sealed class HiddenReward : Component, ITapped
{
    private const string Table = "area-finds";
    private const string SaveGroup = "Areas";
    private const string TakenPrefix = "Taken_";
    private const string FoundPrefix = "Found_";
    private const string HintReadPrefix = "Knows_";
    private const float Size = 0.4f;
    private const float SecondsOfReward = 2;

    /// <summary>Offsets from a plot to the cells that a house on the plot would hide.</summary>
    private static readonly Vector3Int[] _hiddenCells = [new(0, 0), new(1, 0), new(0, 1), new(1, 1)];

    public required string Area { get; init; }

    /// <summary>Number of coins in the jar, or 0 for a parcel.</summary>
    public required int Coins { get; init; }

    internal bool IsTaken { get; private set; }

    /// <summary>The saved variables of all rewards in the table.</summary>
    internal static IEnumerable<VariableBase> Variables() => TableFile.Read(Table).Select(static r => r.Text("area")).SelectMany(
        static area => (VariableBase[])[VariableTable.Define(SaveGroup, TakenPrefix + area, false),
        VariableTable.Define(SaveGroup, FoundPrefix + area, false),
            VariableTable.Define("Tutorial", HintReadPrefix + area, false)]);

    /// <summary>Creates the reward of an area, on grass that no house can hide. Null if the area has no reward.</summary>
    internal static SceneObject? Compose(GridArea area)
    {
        if (RowOf(area) is not { } row) return null;
        var reward = Plants.BeforeHouses(row.Text("drawing"), PositionIn(area), Size)
            .With(new HiddenReward { Area = area.Id, Coins = row.Int("coins") }, new Obstacle()).Holding(Crops.Glint());
        reward.Get<ShakeOnTap>()!.Enabled = false; // without this, a tap would also shake the reward like a plant
        foreach (var part in reward.GetBelow<SpriteRenderer>().Where(static s => s.Light == Plants.Light)) part.Light = Lights.Lamps;
        return reward;
    }

    internal static HiddenReward? In(GridArea area) => Scenes.FindAll<HiddenReward>().FirstOrDefault(f => f.Area == area.Id);

    /// <summary>
    /// Marks the reward as found, and shows a hint until the player has read it or taken the reward. Called when the area opens, and again
    /// after a restart in case the player left before reading the hint.
    /// </summary>
    internal void Announce()
    {
        SaveManager.SetPersistentVariable(SaveGroup, FoundPrefix + Area, true);
        PassingHint.ShowOnceWhile(() => !IsTaken, HintReadPrefix + Area, "Hint_" + Area);
    }

    internal void MoveIntoView() => CameraController.instance.BringIntoView(Owner.Position, height: 0.5f, halfWidth: 0.35f);

    public void OnTapped(Pointer pointer)
    {
        if (IsTaken || !GameStates.Allows(PlayerAction.TapSign)) return;
        IsTaken = true;
        SaveManager.SetPersistentVariable(SaveGroup, TakenPrefix + Area, true);
        Zelt.AudioManager?.PlaySoundOneShotByName("Harvest_SFX_Gameplay");
        if (Coins > 0) Rewards.Give(Reward.Coins(Coins) with { Pieces = 12 }, from: Owner);
        else StoreClothesController.Instance.GiveNewPiece(StoreClothesController.Instance.ClotheBoxesDataDict["GiftBox"]);
        Owner.Transform.ScaleTo(0, 0.25f).With(Ease.InBack);
        Owner.Destroy(after: SecondsOfReward);
    }

    protected override void OnStarted()
    {
        if (SaveManager.GetPersistentVariable(SaveGroup, TakenPrefix + Area, false)) Owner.Destroy();
        else if (SaveManager.GetPersistentVariable(SaveGroup, FoundPrefix + Area, false)) MainSceneController.WhenReady(this, Announce);
    }

    /// <summary>
    /// Returns the position of the reward: of all grass cells that no house can hide, the one closest to the middle of the area.
    /// </summary>
    internal static Vector2 PositionIn(GridArea area)
    {
        var (plots, paths) = (VillageMap.Cells.Plots.ToHashSet(), VillageMap.Cells.Paths.ToHashSet());
        return area.MyAreaGridTiles.Where(t => !paths.Contains(t.Coord) && !_hiddenCells.Any(step => plots.Contains(t.Coord - step)))
            .Select(static t => t.CenterWorldPosition).MinBy(at => Vector2.Distance(at, area.FocusPoint));
    }

    private static TableRow? RowOf(GridArea area) => TableFile.Read(Table).FirstOrDefault(r => r.Text("area") == area.Id);
}
