namespace Fernhallow;

/// <summary>Lets a mask begin or end to cut a picture.</summary>
public sealed class SpriteMaskInteractionFeedback : FeedbackStep
{
    private static readonly ResetAtRestart _reset = new(() => FeedbackTypeAuthorized = true);

    public static bool FeedbackTypeAuthorized { get; set; } = true;

    public SpriteRenderer? TargetSpriteRenderer { get; set; }

    /// <summary>The first one in the scene unless set.</summary>
    public SpriteMask? Mask { get; set; }

    public MaskInteraction MaskInteraction { get; set; }

    protected override void OnPlay()
    {
        if (!FeedbackTypeAuthorized || !TargetSpriteRenderer.Alive()) return;
        TargetSpriteRenderer.Mask = MaskInteraction == MaskInteraction.None ? null : Mask ?? Scenes.Find<SpriteMask>();
        TargetSpriteRenderer.ShowsOutsideMask = MaskInteraction == MaskInteraction.VisibleOutsideMask;
    }
}
