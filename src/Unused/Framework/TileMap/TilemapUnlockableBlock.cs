namespace Fernhallow;

public enum TilemapUnlockableState
{
    None,
    Locked,
    Unlocking,
    Claimable,
    Unlocked,
}

/// <summary>
/// Part of the tile map that is covered with debris. Clearing a block takes a moment, and then the player can claim the block. Other blocks
/// may have to be unlocked before.
/// </summary>
public class TilemapUnlockableBlock : Component
{
    public const float UNLOCKING_TIME = 2;
    public const float FILL_CANVAS_ANIM_TIME = 0.3f;

    /// <summary>Names of the parameters in analytics events.</summary>
    public const string AREA_ID_PARAMETER_NAME = "area_id";
    public const string COUNT_AREAS_PARAMETER_NAME = "count";

    /// <summary>Names of the feedbacks for the start and the end of clearing.</summary>
    public const string UNLOCKING_FEEDBACK_NAME = "UnlockingFeedback";
    public const string END_UNLOCKING_FEEDBACK_NAME = "EndUnlockingFeedback";

    private static readonly Dictionary<string, TilemapUnlockableBlock> _unlockableBlocksDictionary = [];

    private static readonly ResetAtRestart _reset = new(_unlockableBlocksDictionary.Clear);

    private Routine? _countdown;

    /// <summary>Raised when the state of any block has changed.</summary>
    public static event Action<TilemapUnlockableBlock>? OnUpdateUnlockableBlockState;

    public static IReadOnlyDictionary<string, TilemapUnlockableBlock> UnlocabkeBlocksDictionary => _unlockableBlocksDictionary;

    public string blockID { get; set; } = "";
    public SceneObject? buyIcon { get; set; }
    public SceneObject? claimIcon { get; set; }

    /// <summary>Shown while the block is being cleared.</summary>
    public Group? fillCanvasGroup { get; set; }

    /// <summary>Place at which a worker appears to clear the block. If it is null, the worker appears at the buy icon.</summary>
    public SceneObject? positionToSpawnChapeador { get; set; }
    public IReadOnlyList<SceneObject> blockGarbage { get; set; } = [];
    public IReadOnlyList<TilemapUnlockableBlock> blocksNeeded { get; set; } = [];

    /// <summary>Whether all blocks in <see cref="blocksNeeded"/> have to be unlocked before. Otherwise one of them is enough.</summary>
    public bool allBlocksNeeded { get; set; }

    /// <summary>Whether the block is unlocked without an action of the player. Only derived classes use this.</summary>
    public bool forceUnlocking { get; set; }

    /// <summary>Cells that the block covers on <see cref="myCompleteTilemap"/>.</summary>
    public Vector2Int[] targetTiles { get; set; } = [];
    public Tilemap2D? myCompleteTilemap { get; init; }

    /// <summary>Names of the tiles on the block itself, by cell.</summary>
    public IReadOnlyDictionary<Vector3Int, string> myBlockTilemap { get; set; } = new Dictionary<Vector3Int, string>();

    /// <summary>Name of the analytics event for an unlocked block.</summary>
    public virtual string UNLOCKED_AREA_EVENT_NAME => "Unlocked_Area";

    /// <summary>Whether the block is selected. Selecting it clears <see cref="_myPreviousTiles"/>.</summary>
    public virtual bool IsSelected
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            if (value) _myPreviousTiles = [];
        }
    }

    /// <summary>State of the block. If two blocks have the same ID, the second one is ignored, and its state stays "None".</summary>
    public TilemapUnlockableState State
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            OnUpdateUnlockableBlockState.Raise(this);
        }
    }

    public virtual bool IsUnlocked
    {
        get => MySaveData.IsUnlocked;
        set
        {
            MySaveData.IsUnlocked = value;
            if (!value) return;
            Log.Info(("Set Unlocked with id: " + blockID).SetColor(new Color(0, 1, 1)));
            foreach (var debris in blockGarbage) debris.Active = false;
        }
    }

    public bool IsClaimed { get => MySaveData.IsClaimed; set => MySaveData.IsClaimed = value; }

    public virtual bool IsUnlockingEnabled => !IsUnlocked
        && State is not (TilemapUnlockableState.Unlocking or TilemapUnlockableState.Claimable)
        && (blocksNeeded.Count == 0
            || (allBlocksNeeded ? blocksNeeded.All(static b => b.IsUnlocked) : blocksNeeded.Any(static b => b.IsUnlocked)));

    /// <summary>Saved state of the block. When a new state is set, a countdown that is in progress starts again.</summary>
    public virtual TilemapUnlockableBlockSaveData MySaveData
    {
        get => field ??= new TilemapUnlockableBlockSaveData(blockID);
        set
        {
            field = value;
            if (Running) Restore();
        }
    }

    public Vector2 PositionToSpawnChapeador => (positionToSpawnChapeador ?? buyIcon ?? Owner).Transform.WorldPosition;

    /// <summary>Names of the tiles that the selected block has replaced on the map.</summary>
    protected List<string> _myPreviousTiles { get; private set; } = [];

    private bool IsKnown => _unlockableBlocksDictionary.GetValueOrDefault(blockID) == this;

    /// <summary>Begins to clear the block.</summary>
    public virtual void StartUnlockingTilemapBlock()
    {
        if (State == TilemapUnlockableState.Locked) ConfigTimer(blockID);
    }

    /// <summary>Unlocks a block that was cleared.</summary>
    public virtual void UnlockTilemapBlock()
    {
        _countdown?.Stop();
        claimIcon?.Active = false;
        fillCanvasGroup?.Opacity = 0;
        IsUnlocked = IsClaimed = true;
        State = TilemapUnlockableState.Unlocked;
    }

    /// <summary>Starts the countdown. The parameter has no effect, because the countdown always uses the ID of the block.</summary>
    public void ConfigTimer(string timerID)
    {
        _countdown?.Stop();
        _countdown = Run(AnimationTimer());
    }

    public void PlayUnlockingFeedback() => FadeFill(1);

    /// <summary>Called when the block is cleared. The player can then claim the block.</summary>
    public void OnCompleteUnlockingTimer()
    {
        State = TilemapUnlockableState.Claimable;
        FadeFill(0);
        claimIcon?.Active = true;
    }

    /// <summary>
    /// Continues to load the block. If a derived class loads more data for the block, it calls this method when the data is complete.
    /// </summary>
    public void OnFinishLoadingData() => Run(InitProcess());

    /// <summary>Shows the buy icon if the block can be cleared now.</summary>
    public void HandleUnlockingEnabledUpdate() => buyIcon?.Active = IsUnlockingEnabled;

    public void HandleOnUpdateUnlockableBlockState(TilemapUnlockableBlock block) => HandleUnlockingEnabledUpdate();

    protected override void OnCreated()
    {
        if (!_unlockableBlocksDictionary.TryAdd(blockID, this))
        {
            Log.Error($"There are two blocks \"{blockID}\".");
            return;
        }
        State = TilemapUnlockableState.Locked;
        Listen(() => OnUpdateUnlockableBlockState += HandleOnUpdateUnlockableBlockState,
            () => OnUpdateUnlockableBlockState -= HandleOnUpdateUnlockableBlockState);
    }

    protected override void OnStarted()
    {
        if (buyIcon == null) Log.Warning($"BuyIcon for block: {Owner.Name} should not be null");
        if (claimIcon == null) Log.Warning($"ClaimIcon for block: {Owner.Name} should not be null");
        if (fillCanvasGroup == null) Log.Warning($"Fill Canvas Group for block: {Owner.Name} should not be null");
        Restore();
    }

    protected override void OnDestroyed()
    {
        if (IsKnown) _unlockableBlocksDictionary.Remove(blockID);
    }

    /// <summary>Continues a countdown that had begun before the game was loaded.</summary>
    protected virtual IEnumerator<Wait> InitProcess()
    {
        yield return Wait.Frame;
        if (State == TilemapUnlockableState.Unlocking && _countdown?.Running != true) ConfigTimer(MySaveData.TimerID);
        yield return Wait.Frame;
        HandleUnlockingEnabledUpdate();
    }

    private void Restore()
    {
        if (!IsKnown) return;
        _countdown?.Stop();
        claimIcon?.Active = false;
        fillCanvasGroup?.Opacity = 0;
        if (IsUnlocked) UnlockTilemapBlock();
        else State = MySaveData.TimerID.Length > 0 ? TilemapUnlockableState.Unlocking : TilemapUnlockableState.Locked;
        HandleUnlockingEnabledUpdate();
        OnFinishLoadingData();
    }

    private IEnumerator<Wait> AnimationTimer()
    {
        MySaveData.TimerID = blockID;
        State = TilemapUnlockableState.Unlocking;
        PlayUnlockingFeedback();
        yield return Wait.Seconds(UNLOCKING_TIME);
        OnCompleteUnlockingTimer();
    }

    private void FadeFill(float opacity)
    {
        if (fillCanvasGroup == null) return;
        Tweens.Kill(fillCanvasGroup);
        fillCanvasGroup.FadeTo(opacity, FILL_CANVAS_ANIM_TIME);
    }
}
