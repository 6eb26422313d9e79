/*
 * Takes a block of the map from Locked through Unlocking and Claimable to Unlocked, and keeps its
 * icons and debris in step. Restore derives the state from the save data, at the start and when
 * other data are set while it runs. StartUnlockingTilemapBlock runs the timed routine Clear, and
 * UnlockTilemapBlock finishes the work. A change of state raises a static event on which the
 * blocks refresh their buy icons, since one block may be needed by another.
 */
namespace Fernhallow;

public enum TilemapUnlockableState
{
    /// <summary>
    /// The state before Restore has run, so the first step to Locked raises the event.
    /// </summary>
    None,
    Locked,
    Unlocking,
    Claimable,
    Unlocked,
}

/// <summary>
/// A part of the tile map that lies under debris. Clearing it takes a moment, then it can be claimed; it may have to wait for other
/// blocks.
/// </summary>
public sealed class TilemapUnlockableBlock : Component
{
    public const float UNLOCKING_TIME = 2;
    public const float FILL_CANVAS_ANIM_TIME = 0.3f;

    private static readonly Dictionary<string, TilemapUnlockableBlock> _unlockableBlocksDictionary = [];

    /// <summary>
    /// Static fields are set in the order in which they are written, and Clear is bound to the
    /// dictionary object here, so this must stay below it.
    /// </summary>
    private static readonly ResetAtRestart _reset = new(_unlockableBlocksDictionary.Clear);

    /// <summary>Any block has a new state.</summary>
    public static event Action<TilemapUnlockableBlock>? OnUpdateUnlockableBlockState;

    public static IReadOnlyDictionary<string, TilemapUnlockableBlock> UnlocabkeBlocksDictionary => _unlockableBlocksDictionary;

    /// <summary>
    /// Must be set before OnCreated and then stay, because OnDestroyed looks for the block under
    /// the same key.
    /// </summary>
    public string blockID { get; set; } = "";
    public SceneObject? buyIcon { get; set; }
    public SceneObject? claimIcon { get; set; }

    /// <summary>Shown while it is cleared.</summary>
    public Group? fillCanvasGroup { get; set; }
    public IReadOnlyList<SceneObject> blockGarbage { get; set; } = [];
    public IReadOnlyList<TilemapUnlockableBlock> blocksNeeded { get; set; } = [];

    /// <summary>One of the needed blocks is not enough.</summary>
    public bool allBlocksNeeded { get; set; }

    public TilemapUnlockableState State
    {
        get;
        private set
        {
            if (field == value) return;
            field = value;
            OnUpdateUnlockableBlockState.Raise(this);
        }
    }

    public bool IsUnlocked => MySaveData.IsUnlocked;

    /// <summary>
    /// With one of two needed blocks unlocked, this is true only if allBlocksNeeded is false. The
    /// test for an empty list is needed because Any would be false for it.
    /// </summary>
    public bool IsUnlockingEnabled => !IsUnlocked && State is not (TilemapUnlockableState.Unlocking or TilemapUnlockableState.Claimable)
        && (blocksNeeded.Count == 0
            || (allBlocksNeeded ? blocksNeeded.All(static b => b.IsUnlocked) : blocksNeeded.Any(static b => b.IsUnlocked)));

    /// <summary>How far it is. A countdown that had begun starts again.</summary>
    public TilemapUnlockableBlockSaveData MySaveData
    {
        get => field ??= new TilemapUnlockableBlockSaveData(blockID);
        set
        {
            field = value;
            if (Running) Restore();
        }
    }

    /// <summary>Begins to clear it.</summary>
    public void StartUnlockingTilemapBlock()
    {
        if (State == TilemapUnlockableState.Locked) Run(Clear());
    }

    /// <summary>Opens what was cleared.</summary>
    public void UnlockTilemapBlock()
    {
        // Comes before the change of State, so that blocks refreshed by the event already find
        // this one unlocked.
        MySaveData.IsUnlocked = MySaveData.IsClaimed = true;
        Log.Info(("Set Unlocked with id: " + blockID).SetColor(new Color(0, 1, 1)));
        claimIcon?.Active = false;
        fillCanvasGroup?.Opacity = 0;
        foreach (var debris in blockGarbage) debris.Active = false;
        State = TilemapUnlockableState.Unlocked;
    }

    protected override void OnCreated()
    {
        if (!_unlockableBlocksDictionary.TryAdd(blockID, this)) Log.Error($"There are two blocks \"{blockID}\".");
        Listen(() => OnUpdateUnlockableBlockState += RefreshBuyIcon, () => OnUpdateUnlockableBlockState -= RefreshBuyIcon);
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
        // A second block with the same ID was never entered, and must not remove the first one's
        // entry.
        if (_unlockableBlocksDictionary.GetValueOrDefault(blockID) == this) _unlockableBlocksDictionary.Remove(blockID);
    }

    private void Restore()
    {
        // A routine left running would later make the block Claimable, whatever the new data say.
        StopRoutines();
        claimIcon?.Active = false;
        fillCanvasGroup?.Opacity = 0;
        State = TilemapUnlockableState.Locked;
        // IsUnlocked is asked first, because TimerID stays filled after unlocking. A begun
        // countdown needs the Locked state set above to start again.
        if (IsUnlocked) UnlockTilemapBlock();
        else if (MySaveData.TimerID.Length > 0) StartUnlockingTilemapBlock();
        // If the state was Locked before too, no event came, though the new data may change the
        // answer.
        RefreshBuyIcon(this);
    }

    private void RefreshBuyIcon(TilemapUnlockableBlock changed) => buyIcon?.Active = IsUnlockingEnabled;

    private IEnumerator<Wait> Clear()
    {
        // Marks the countdown as begun, so Restore repeats it with the full UNLOCKING_TIME.
        MySaveData.TimerID = blockID;
        State = TilemapUnlockableState.Unlocking;
        FadeFill(1);
        yield return Wait.Seconds(UNLOCKING_TIME);
        State = TilemapUnlockableState.Claimable;
        FadeFill(0);
        claimIcon?.Active = true;
    }

    private void FadeFill(float opacity)
    {
        if (fillCanvasGroup == null) return;
        Tweens.Kill(fillCanvasGroup);
        fillCanvasGroup.FadeTo(opacity, FILL_CANVAS_ANIM_TIME);
    }
}
