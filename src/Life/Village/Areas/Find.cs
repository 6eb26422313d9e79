namespace Fernhallow;

/// <summary>Has lain under the fog of an area, for whoever clears it: a jar of coins, or a parcel with something to wear.</summary>
internal sealed class Find : Component, ITapped
{
    private const string Table = "area-finds";
    private const string Saved = "Areas";
    private const string Taken = "Taken_";
    private const string Found = "Found_";
    private const string Knows = "Knows_";
    private const float Size = 0.4f;
    private const float SecondsOfReward = 2;

    /// <summary>The cell itself, and those whose houses would stand before it.</summary>
    private static readonly Vector3Int[] _before = [new(0, 0), new(1, 0), new(0, 1), new(1, 1)];

    public required string Area { get; init; }

    /// <summary>In the jar; a parcel has none.</summary>
    public required int Coins { get; init; }

    internal bool IsTaken { get; private set; }

    /// <summary>What is saved of those in the table.</summary>
    internal static IEnumerable<VariableBase> Variables() => TableFile.Read(Table).Select(static r => r.Text("area")).SelectMany(
        static area => (VariableBase[])[VariableTable.Of(Saved, Taken + area, false), VariableTable.Of(Saved, Found + area, false),
            VariableTable.Of("Tutorial", Knows + area, false)]);

    /// <summary>Lies on the grass, where no house will ever hide it. Null where there is nothing to find.</summary>
    internal static SceneObject? Compose(GridArea area)
    {
        if (RowOf(area) is not { } row) return null;
        var thing = Plants.BeforeHouses(row.Text("drawing"), PlaceIn(area), Size)
            .With(new Find { Area = area.Id, Coins = row.Int("coins") }).Holding(Crops.Glint());
        thing.Get<Shakes>()!.Enabled = false; // it has an answer of its own
        foreach (var part in thing.GetBelow<SpriteRenderer>().Where(static s => s.Light == Lights.World)) part.Light = Lights.Lamps;
        return thing;
    }

    internal static Find? In(GridArea area) => Scenes.FindAll<Find>().FirstOrDefault(f => f.Area == area.Id);

    /// <summary>For whoever has cleared the area just now, or left before it was read.</summary>
    internal void Announce()
    {
        SaveManager.SetPersistentVariable(Saved, Found + Area, true);
        PassingHint.TellWhen(() => !IsTaken, Knows + Area, "Hint_" + Area);
    }

    internal void BringOut() => CameraController.instance.BringOut(Owner.Position, height: 0.5f, halfWidth: 0.35f);

    public void OnTapped(Pointer pointer)
    {
        if (IsTaken || !Play.Allows(Act.TapSign)) return;
        IsTaken = true;
        SaveManager.SetPersistentVariable(Saved, Taken + Area, true);
        Zelt.AudioManager?.PlaySoundOneShotByName("Harvest_SFX_Gameplay");
        if (Coins > 0) Rewards.Give(Reward.Coins(Coins) with { Pieces = 12 }, from: Owner);
        else StoreClothesController.Instance.GiveSomethingNew(StoreClothesController.Instance.ClotheBoxesDataDict["GiftBox"]);
        Owner.Transform.ScaleTo(0, 0.25f).With(Ease.InBack);
        Owner.Destroy(after: SecondsOfReward);
    }

    protected override void OnStarted()
    {
        if (SaveManager.GetPersistentVariable(Saved, Taken + Area, false)) Owner.Destroy();
        else if (SaveManager.GetPersistentVariable(Saved, Found + Area, false)) MainSceneController.WhenReady(this, Announce);
    }

    /// <summary>The grass that is nearest to the middle and has no plot before it.</summary>
    internal static Vector2 PlaceIn(GridArea area)
    {
        var (plots, paths) = (VillageMap.Cells.Plots.ToHashSet(), VillageMap.Cells.Paths.ToHashSet());
        return area.MyAreaGridTiles.Where(t => !paths.Contains(t.Coord) && !_before.Any(step => plots.Contains(t.Coord - step)))
            .Select(static t => t.CenterWorldPosition).MinBy(at => Vector2.Distance(at, area.FocusPoint));
    }

    private static TableRow? RowOf(GridArea area) => TableFile.Read(Table).FirstOrDefault(r => r.Text("area") == area.Id);
}
