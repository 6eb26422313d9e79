namespace Fernhallow;

public enum NTutorialActivityMemberExecutionType
{
    Finished,

    /// <summary>The step is running.</summary>
    Triggered,
    TriggeredAndFinished,
}

/// <summary>Activities that are shown together while a tutorial step is in a certain state.</summary>
public sealed class NTutorialActivityMember
{
    public List<NActivityData> activities { get; init; } = [];
    public TutorialKeys tutorialKey { get; init; }
    public NTutorialActivityMemberExecutionType executionType { get; init; } = NTutorialActivityMemberExecutionType.TriggeredAndFinished;

    public bool GetState() => TutorialManager.Blocks.TryGetValue(tutorialKey, out var block) && executionType switch
    {
        NTutorialActivityMemberExecutionType.Finished => block.Finished,
        NTutorialActivityMemberExecutionType.Triggered => block.Triggered,
        NTutorialActivityMemberExecutionType.TriggeredAndFinished => block.Triggered && block.Finished,
        _ => false,
    };
}
