namespace Fernhallow;

/// <summary>Names of the clips that figures play most often. All clips are in "Animations/Figure".</summary>
public static class FigureClips
{
    /// <summary>The figure stands calmly, and its face shows <see cref="Figure.Mood"/>. Speakers in dialogues do this.</summary>
    public const string Stand = "char_action_Standing_1";

    /// <summary>The figure waits for the player: it looks around, yawns, stretches and dances.</summary>
    public const string Idle = "char_action_IdleBase_1";
    public const string Walk = "char_action_Walking_1";
    public const string WalkGladly = "char_action_Walking_2";
    public const string WalkTired = "char_action_Walking_3";
    public const string WalkWearily = "char_action_Walking_4";
    public const string Greet = "char_action_Greetins_once";
}
