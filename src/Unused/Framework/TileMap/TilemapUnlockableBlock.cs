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
/// A part of the tile map that lies under debris. Clearing it takes a moment, then it can be claimed; it may have to wait for other
/// blocks. Games derive their own from it when more happens there.
/// </summary>
public class TilemapUnlockableBlock : Component
{
    public const float UNLOCKING_TIME = 2;
    public const float FILL_CANVAS_ANIM_TIME = 0.3f;

    /// <summary>What reports about it call its id, and the number of open ones.</summary>
    public const string AREA_ID_PARAMETER_NAME = "area_id";
    public const string COUNT_AREAS_PARAMETER_NAME = "count";

    /// <summary>What the feedbacks at the start and at the end of clearing are called.</summary>
    public const string UNLOCKING_FEEDBACK_NAME = "UnlockingFeedback";
    public const string END_UNLOCKING_FEEDBACK_NAME = "EndUnlockingFeedback";

    private static readonly Dictionary<string, TilemapUnlockableBlock> _unlockableBlocksDictionary = [];

    private static readonly ResetAtRestart _reset = new(_unlockableBlocksDictionary.Clear);

    private Routine? _countdown;

    /// <summary>Any block has a new state.</summary>
    public static event Action<TilemapUnlockableBlock>? OnUpdateUnlockableBlockState;

    public static IReadOnlyDictionary<string, TilemapUnlockableBlock> UnlocabkeBlocksDictionary => _unlockableBlocksDictionary;

    public string blockID { get; set; } = "";
    public SceneObject? buyIcon { get; set; }
    public SceneObject? claimIcon { get; set; }

    /// <summary>Shown while it is cleared.</summary>
    public Group? fillCanvasGroup { get; set; }

    /// <summary>Where somebody comes to clear it; at the buy icon unless set.</summary>
    public SceneObject? positionToSpawnChapeador { get; set; }
    public IReadOnlyList<SceneObject> blockGarbage { get; set; } = [];
    public IReadOnlyList<TilemapUnlockableBlock> blocksNeeded { get; set; } = [];

    /// <summary>One of the needed blocks is not enough.</summary>
    public bool allBlocksNeeded { get; set; }

    /// <summary>For those who derive from it: it opens without being asked.</summary>
    public bool forceUnlocking { get; set; }

    /// <summary>The cells that it covers, on the map of which it is a part.</summary>
    public Vector2Int[] targetTiles { get; set; } = [];
    public Tilemap2D? myCompleteTilemap { get; init; }

    /// <summary>The names of the tiles that are painted on the block itself.</summary>
    public IReadOnlyDictionary<Vector3Int, string> myBlockTilemap { get; set; } = new Dictionary<Vector3Int, string>();

    /// <summary>What a report calls the moment in which it opens.</summary>
    public virtual string UNLOCKED_AREA_EVENT_NAME => "Unlocked_Area";

    /// <summary>Begins with no <see cref="_myPreviousTiles"/>.</summary>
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

    /// <summary>None for a second block with the same id: it stays out of everything.</summary>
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

    /// <summary>How far it is. A countdown that had begun starts again.</summary>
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

    /// <summary>The names of the tiles that its own took the place of while it is selected.</summary>
    protected List<string> _myPreviousTiles { get; private set; } = [];

    private bool IsKnown => _unlockableBlocksDictionary.GetValueOrDefault(blockID) == this;

    /// <summary>Begins to clear it.</summary>
    public virtual void StartUnlockingTilemapBlock()
    {
        if (State == TilemapUnlockableState.Locked) ConfigTimer(blockID);
    }

    /// <summary>Opens what was cleared.</summary>
    public virtual void UnlockTilemapBlock()
    {
        _countdown?.Stop();
        claimIcon?.Active = false;
        fillCanvasGroup?.Opacity = 0;
        IsUnlocked = IsClaimed = true;
        State = TilemapUnlockableState.Unlocked;
    }

    /// <summary>Begins the countdown, which always bears the block's own id.</summary>
    public void ConfigTimer(string timerID)
    {
        _countdown?.Stop();
        _countdown = Run(AnimationTimer());
    }

    public void PlayUnlockingFeedback() => FadeFill(1);

    /// <summary>It is cleared, and waits to be claimed.</summary>
    public void OnCompleteUnlockingTimer()
    {
        State = TilemapUnlockableState.Claimable;
        FadeFill(0);
        claimIcon?.Active = true;
    }

    /// <summary>To be called by whoever loads what the block needs besides its record.</summary>
    public void OnFinishLoadingData() => Run(InitProcess());

    /// <summary>Shows whether it can be cleared now.</summary>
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

    /// <summary>Goes on with a countdown that had begun before.</summary>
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
