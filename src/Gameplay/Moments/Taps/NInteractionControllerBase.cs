namespace Fernhallow;

/// <summary>What a tap on an activity does.</summary>
public abstract class NInteractionControllerBase : Component, ITapped, IActivityOwner
{
    public NActivityController activityController => field ??= Require<NActivityController>();

    public TapArea? interactionCollider => Owner.Get<TapArea>();

    /// <summary>What the activity says; none until <see cref="Init"/>.</summary>
    public ZeltFlowchart? flowchart { get; private set; }

    /// <summary>After each tap.</summary>
    public event Action? onPointerDown;

    /// <summary>Tapped before the camera: it answers, and nothing begins.</summary>
    public event Action? OnAnswered;

    public string FlowchartIdentifier => (activityController.data as NCharacterActivityData)?.flowchartId ?? "";

    /// <summary>The activity's number, and who speaks first in it.</summary>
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

    /// <summary>An activity that was raised until somebody taps it is like the others from now on.</summary>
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
        if (SnuvelActivityLoader.Replace(activityController)?.interactionController is { } served) served.Run(served.Begin(pointer));
        else AnswerTap(pointer);
    }

    private void AnswerTap(Pointer pointer)
    {
        OnPointerClick(pointer);
        onPointerDown.Raise();
    }

    private IEnumerator<Wait> Begin(Pointer pointer)
    {
        yield return Wait.Frame; // its picture listens from then on
        AnswerTap(pointer);
    }
}
