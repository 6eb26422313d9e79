namespace Fernhallow;

/// <summary>What the player is busy with. Several states can be active at once.</summary>
[Flags]
public enum GameState
{
    /// <summary>No state is active, and every action is allowed.</summary>
    Free = 0,

    /// <summary>The player is placing a building.</summary>
    Placing = 1,

    /// <summary>The main tutorial is running.</summary>
    MainTutorial = 2,

    /// <summary>The tutorial of a single feature is pointing at something.</summary>
    FeatureTutorial = 4,

    /// <summary>A dialogue or another scene of the story needs the player's full attention.</summary>
    Story = 8,

    /// <summary>The player is taking a photo of the village.</summary>
    Photo = 16,

    /// <summary>
    /// Something covers the village or happens in it: a window, a popup, a pointing hand, the construction of a building.
    /// </summary>
    Modal = 32,

    /// <summary>A tutorial has started, but its next step may still be waiting.</summary>
    TutorialPending = 64,

    /// <summary>
    /// A figure is greeting the player, in the morning or in new clothes. Nothing else may start by itself, but the player can do
    /// everything.
    /// </summary>
    Greeting = 128,

    /// <summary>
    /// All states of tutorials. A tutorial lasts longer than each of its steps: in between, neighbours still arrive and dialogues still
    /// start.
    /// </summary>
    AnyTutorial = MainTutorial | FeatureTutorial | TutorialPending,
}
