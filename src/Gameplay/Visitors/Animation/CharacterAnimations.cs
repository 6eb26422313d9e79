namespace Fernhallow;

/// <summary>Animation clips of a neighbour for each situation. Each neighbour has its own idle clips; all other clips are shared.</summary>
public sealed class CharacterAnimations : DataAsset
{
    private const string Prefix = "char_action_";

    /// <summary>Clips that the neighbour plays at random while it waits.</summary>
    public required IReadOnlyList<AnimationData> IdleAnimations { get; init; }
    public required AnimationData GreetingAnimation { get; init; }

    public AnimationData WalkingAnimation { get; init; } = new(FigureClips.Walk);
    public AnimationData GladWalkAnimation { get; init; } = new(FigureClips.WalkGladly);
    public AnimationData WearyWalkAnimation { get; init; } = new(FigureClips.WalkWearily);
    public AnimationData TiredWalkAnimation { get; init; } = new(FigureClips.WalkTired);
    public AnimationData TiredAnimation { get; init; } = new("char_action_Tired_1");
    public AnimationData SadAnimation { get; init; } = new("char_action_Sad_1", CharacterEmotions.Sad);
    public AnimationData HappyTapAnimation { get; init; } = new("char_action_HappyTap_1", CharacterEmotions.Joy);
    public AnimationData HappyTapFinishAnimation { get; init; } = new("char_action_HappyTapFinish_1", CharacterEmotions.Flowers);

    /// <summary>
    /// Clip with which a neighbour appears in the village for the first time. An event inside the clip starts the greeting emotion, because
    /// the figure is still invisible when the clip begins.
    /// </summary>
    public AnimationData ArrivalAnimation { get; init; } = new("char_action_Appear_1");

    public AnimationData DefaultAnimation => IdleAnimations[0];

    public IReadOnlyList<AnimationData> Animations =>
    [
        .. IdleAnimations, GreetingAnimation, WalkingAnimation, GladWalkAnimation, WearyWalkAnimation, TiredWalkAnimation,
        TiredAnimation, SadAnimation, HappyTapAnimation, HappyTapFinishAnimation, ArrivalAnimation,
    ];

    public AnimationData GetRandomIdleAnimation() => Dice.Pick(IdleAnimations);

    /// <summary>Reads the animations from a row of the table of neighbours.</summary>
    internal static CharacterAnimations Read(TableRow row) => new()
    {
        Name = row.Text("id"),
        IdleAnimations = [.. row.Text("idles").Split(' ').Select(static clip => new AnimationData(Prefix + clip))],
        GreetingAnimation = new(FigureClips.Greet, row.EnumValue<CharacterEmotions>("greets")),
    };
}
