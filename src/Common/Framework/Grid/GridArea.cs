namespace Fernhallow;

public enum UnlockingState
{
    LOCKED,
    UNLOCKING,
    CLAIMABLE,
    UNLOCKED,
}

/// <summary>Saved state of an area.</summary>
public sealed class GridArea_SaveData
{
    [Saved] private string _id = "";
    [Saved] private UnlockingState _unlockingState;

    public string Id { get => _id; set => _id = value; }

    public UnlockingState UnlockingState { get => _unlockingState; set => _unlockingState = value; }
}

/// <summary>A part of the map that the player unlocks as a whole.</summary>
public sealed class GridArea : Component
{
    /// <summary>Raised when the state of any area changes, after the area's own event.</summary>
    public static event Action<GridArea>? OnAreaUnlockedStateUpdate;

    public event Action<GridArea>? OnFinishInitialization;

    public event Action<GridArea>? OnUnlockedStateUpdate;

    public string Id { get; init; } = "";
    public UnlockingState DefaultUnlockingState { get; init; }
    public GridArea_SaveData MySaveData { get; set; } = new();

    /// <summary>Creates the area's cells if <see cref="MyAreaGridTiles"/> is not set.</summary>
    public GridBuilder? MyGridBuilder { get; init; }

    /// <summary>The cells of the area as they were authored. <see cref="MyGrid"/> holds their current content.</summary>
    public GridTile[] MyAreaGridTiles { get => field ??= MyGridBuilder?.BuildTiles() ?? []; init; } = null!;

    /// <summary>The grid that contains the area.</summary>
    public GridController MyGrid { get => field ??= GridController.Instance; init; } = null!;

    /// <summary>Position of the camera when it shows the area, relative to this object.</summary>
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

    /// <summary>Returns the authored cells that have exactly this content.</summary>
    public GridTile[] GetTilesWithContent(int content) => Array.FindAll(MyAreaGridTiles, t => t.Content == content);
}
