namespace Fernhallow;

/// <summary>What the player is busy with. Several can hold at once.</summary>
[Flags]
public enum GameState
{
    /// <summary>Nothing in particular: everything is allowed.</summary>
    Free = 0,

    /// <summary>A building is in the player's hand.</summary>
    Placing = 1,

    /// <summary>The main tutorial leads through the first play.</summary>
    MainTutorial = 2,

    /// <summary>The tutorial of a single feature points at something.</summary>
    FeatureTutorial = 4,

    /// <summary>A dialogue, a film or a quiz wants all attention.</summary>
    Story = 8,

    /// <summary>The village poses for a picture.</summary>
    Photo = 16,

    /// <summary>Something lies over the village or happens there: a window, a question, a hand, a growing house.</summary>
    Modal = 32,

    /// <summary>A lesson has begun, though its next step may still wait for its turn.</summary>
    TutorialPending = 64,

    /// <summary>The village says its first word of the day: nobody else begins, and the hands are free.</summary>
    DailyGreeting = 128,

    /// <summary>What lasts longer than any of its steps: within a lesson neighbours still arrive and stories are told.</summary>
    AnyTutorial = MainTutorial | FeatureTutorial | TutorialPending,
}
