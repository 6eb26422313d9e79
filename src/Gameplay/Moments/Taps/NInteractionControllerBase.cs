namespace Fernhallow;

/// <summary>Reaction of an activity to taps.</summary>
public abstract class NInteractionControllerBase : Component, ITapped, IActivityOwner
{
    public NActivityController activityController => field ??= Require<NActivityController>();

    public TapArea? interactionCollider => Owner.Get<TapArea>();

    /// <summary>Dialogue of the activity. Null before <see cref="Init"/> is called, and for an activity without a dialogue.</summary>
    public ZeltFlowchart? flowchart { get; private set; }

    /// <summary>Raised after each tap that may start a dialogue.</summary>
    public event Action? onPointerDown;

    /// <summary>Raised after a tap that only plays an animation, for example in photo mode.</summary>
    public event Action? OnAnswered;

    public string FlowchartIdentifier => (activityController.data as NCharacterActivityData)?.flowchartId ?? "";

    /// <summary>Id of the activity, and the name of its first speaker.</summary>
    public string PlacementName => activityController.Id.ToInvariant() + (activityController.data is not NCharacterActivityData talk ? ""
        : "_" + (talk.characters.FirstOrDefault()?.NameText ?? "CharacterUnnamed"));

    public virtual void Init()
    {
        if (FlowchartIdentifier.Length == 0) return;
        flowchart = NarrativeAssets.GetActiveFlowchart(FlowchartIdentifier);
        flowchart?.SetInteractionController(this);
    }

    public virtual void OnPointerClick(Pointer pointer) { }

    public void SetInteractionState(bool state) => interactionCollider?.Enabled = state;

    /// <summary>Removes the priority of the activity, if it had priority only until the first tap.</summary>
    public void CheckForPriorityRemove()
    {
        var rules = activityController.data.exclusions;
        if (rules.priorityRemoveTrigger == ActivityPriorityRemoveTrigger.Interaction) rules.AppearDateRecentlyChanged = false;
    }

    void ITapped.OnTapped(Pointer pointer)
    {
        if (!GameStates.Allows(PlayerAction.TapWorld))
        {
            if (GameStates.Allows(PlayerAction.TriggerReaction)) OnAnswered.Raise();
            return;
        }
        if (SnuvelActivityLoader.Replace(activityController)?.interactionController is { } replacement) replacement.Run(
            replacement.Begin(pointer));
        else AnswerTap(pointer);
    }

    private void AnswerTap(Pointer pointer)
    {
        OnPointerClick(pointer);
        onPointerDown.Raise();
    }

    private IEnumerator<Wait> Begin(Pointer pointer)
    {
        yield return Wait.Frame; // waits until the view of the new activity has subscribed to taps
        AnswerTap(pointer);
    }
}
