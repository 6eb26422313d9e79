namespace Fernhallow;

/// <summary>Names of the clips that figures play most often. All clips are in "Animations/Figure".</summary>
public static class FigureClips
{
    public const string Idle = "char_action_IdleBase_1";
    public const string Walk = "char_action_Walking_1";
    public const string WalkGladly = "char_action_Walking_2";
    public const string WalkTired = "char_action_Walking_3";
    public const string WalkWearily = "char_action_Walking_4";
    public const string Greet = "char_action_Greetins_once";
}
