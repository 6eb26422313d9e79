namespace Fernhallow.Visitors;

/// <summary>Which clips a neighbour plays on which occasion. All share these, each at its own pace.</summary>
public sealed class CharacterAnimations : DataAsset
{
    public static CharacterAnimations Usual { get; } = new() { Name = "CharacterAnimations" };

    public IReadOnlyList<AnimationData> IdleAnimations { get; init; } =
    [
        new(FigureClips.Idle), new("char_action_IdleBase_2"), new("char_action_IdleBase_3"), new("char_action_LookUp_1"),
        new("char_action_IdleMusic_1"),
    ];

    public AnimationData GreetingAnimation { get; init; } = new(FigureClips.Greet, CharacterEmotions.Joy);
    public AnimationData WalkingAnimation { get; init; } = new(FigureClips.Walk);
    public AnimationData TiredAnimation { get; init; } = new("char_action_Tired_1");
    public AnimationData SadAnimation { get; init; } = new("char_action_Sad_1", CharacterEmotions.Sad);
    public AnimationData HappyTapAnimation { get; init; } = new("char_action_HappyTap_1", CharacterEmotions.Joy);
    public AnimationData HappyTapFinishAnimation { get; init; } = new("char_action_HappyTapFinish_1", CharacterEmotions.Flowers);

    /// <summary>The first moment in the village: a star falls, and somebody stands there and waves.</summary>
    public AnimationData ArrivalAnimation { get; init; } = new("char_action_Appear_1");

    public AnimationData GetRandomIdleAnimation() => Dice.Pick(IdleAnimations);
}
