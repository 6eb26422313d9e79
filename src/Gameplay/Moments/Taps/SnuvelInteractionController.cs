namespace Fernhallow;

/// <summary>The tap on a moment of the village. It may begin its dialogue at another block, or do something without a dialogue.</summary>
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

    /// <summary>Everything of it that can be tapped.</summary>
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
        // What the engine's tap has begun must not begin twice.
        if (hasPaused && Block.LastExecutionTime == begun) InitInteraction();
        if (talk != null) PassingHint.ShowOnceNext("KnowsMoments", "Hint_Moments");
    }

    /// <summary>It goes until the activities are drawn anew.</summary>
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
