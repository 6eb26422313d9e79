namespace Fernhallow;

/// <summary>Which clips a neighbour plays on which occasion. Its habits are its own; the rest all share, each at its own pace.</summary>
public sealed class CharacterAnimations : DataAsset
{
    private const string Prefix = "char_action_";

    /// <summary>What it does while it waits, by turns.</summary>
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

    /// <summary>The first moment in the village: a star falls, and somebody stands there and waves. The clip calls for the feeling with
    /// which it greets, as there is nobody to feel anything before.</summary>
    public AnimationData ArrivalAnimation { get; init; } = new("char_action_Appear_1");

    public AnimationData DefaultAnimation => IdleAnimations[0];

    /// <summary>All of them.</summary>
    public IReadOnlyList<AnimationData> Animations =>
    [
        .. IdleAnimations, GreetingAnimation, WalkingAnimation, GladWalkAnimation, WearyWalkAnimation, TiredWalkAnimation,
        TiredAnimation, SadAnimation, HappyTapAnimation, HappyTapFinishAnimation, ArrivalAnimation,
    ];

    public AnimationData GetRandomIdleAnimation() => Dice.Pick(IdleAnimations);

    /// <summary>Of a line in the table of neighbours.</summary>
    internal static CharacterAnimations Read(TableRow row) => new()
    {
        Name = row.Text("id"),
        IdleAnimations = [.. row.Text("idles").Split(' ').Select(static clip => new AnimationData(Prefix + clip))],
        GreetingAnimation = new(FigureClips.Greet, row.EnumValue<CharacterEmotions>("greets")),
    };
}
