namespace Fernhallow;

/// <summary>
/// Reaction of a moment in the village to taps. It can start the moment's dialogue at a certain block, or do something without a dialogue.
/// </summary>
public class SnuvelInteractionController : NInteractionController
{
    private IReadOnlyList<TapArea> activityColliders = [];

    public bool overrideInitBlock { get; init; }
    public string initBlockName { get; init; } = "";

    public override void Init()
    {
        base.Init();
        FindColliders();
    }

    /// <summary>Finds all parts of the moment that can be tapped.</summary>
    public void FindColliders()
    {
        activityColliders = Owner.GetBelow<TapArea>(includeInactive: true);
        if (activityColliders.Count == 0) Log.Error("No colliders found in activity: " + Owner.Name);
    }

    public override void OnPointerClick(Pointer pointer)
    {
        var hasPaused = HasPaused;
        var begun = Block.LastExecutionTime;
        var talk = hasPaused ? activityController.data as NCharacterActivityData : null;
        if (talk != null) UnseenMoments.MarkSeenAfterStory(talk);
        base.OnPointerClick(pointer);
        // The base class may have started the dialogue already. The dialogue must not start twice.
        if (hasPaused && Block.LastExecutionTime == begun) InitInteraction();
        if (talk != null) PassingHint.ShowOnceNext("KnowsMoments", "Hint_Moments");
    }

    /// <summary>Hides the moment until the moments are loaded again.</summary>
    public virtual void PlayExitAnimation()
    {
        EnableCollider(false);
        Owner.Active = false;
    }

    public virtual void InitInteraction()
    {
        if (flowchart != null) InitFlowchartInteraction();
        else InitNoFlowchartInteraction();
    }

    public virtual void InitFlowchartInteraction()
    {
        CleanTarnelFlowchartBlocksAndSayDialogues();
        flowchart!.ExecuteBlock(overrideInitBlock ? initBlockName : InitBlock);
    }

    public virtual void InitNoFlowchartInteraction() => Log.Info("No flowchart found in activity: " + Owner.Name);

    public virtual void EnableCollider(bool enabled)
    {
        foreach (var area in activityColliders) area.Enabled = enabled;
    }
}
