namespace Fernhallow;

public enum UnlockingState
{
    LOCKED,
    UNLOCKING,
    CLAIMABLE,
    UNLOCKED,
}

/// <summary>Saved: how far an area is.</summary>
public sealed class GridArea_SaveData
{
    [Saved] private string _id = "";
    [Saved] private UnlockingState _unlockingState;

    public string Id { get => _id; set => _id = value; }

    public UnlockingState UnlockingState { get => _unlockingState; set => _unlockingState = value; }
}

/// <summary>A part of the map that opens as a whole.</summary>
public sealed class GridArea : Component
{
    /// <summary>For every area, after the area's own event.</summary>
    public static event Action<GridArea>? OnAreaUnlockedStateUpdate;

    public event Action<GridArea>? OnFinishInitialization;

    public event Action<GridArea>? OnUnlockedStateUpdate;

    public string Id { get; init; } = "";
    public UnlockingState DefaultUnlockingState { get; init; }
    public GridArea_SaveData MySaveData { get; set; } = new();

    /// <summary>Makes the area's cells when none are handed over.</summary>
    public GridBuilder? MyGridBuilder { get; init; }

    /// <summary>The area's own records, as it was authored. What stands on the map now, <see cref="MyGrid"/> knows.</summary>
    public GridTile[] MyAreaGridTiles { get => field ??= MyGridBuilder?.BuildTiles() ?? []; init; } = null!;

    /// <summary>The grid that it belongs to.</summary>
    public GridController MyGrid { get => field ??= GridController.Instance; init; } = null!;

    /// <summary>Where the camera goes when the area is shown, from this object.</summary>
    public Vector2 FocusPoint { get; init; }
    public float FocusZoom { get; init; } = 2.3f;
    public bool IsInitialized { get; private set; }

    public bool IsUnlocked => MySaveData.UnlockingState == UnlockingState.UNLOCKED;

    public void Initialize(GridArea_SaveData saveData)
    {
        MySaveData = saveData;
        IsInitialized = true;
        OnFinishInitialization.Raise(this);
    }

    public void SetUnlockingState(UnlockingState state)
    {
        if (MySaveData.UnlockingState == state) return;
        MySaveData.UnlockingState = state;
        OnUnlockedStateUpdate.Raise(this);
        OnAreaUnlockedStateUpdate.Raise(this);
    }

    /// <summary>The authored cells whose content is exactly this.</summary>
    public GridTile[] GetTilesWithContent(int content) => Array.FindAll(MyAreaGridTiles, t => t.Content == content);
}
