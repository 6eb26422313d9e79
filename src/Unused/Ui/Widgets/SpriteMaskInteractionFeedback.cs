namespace Fernhallow;

/// <summary>Step of a feedback that changes how a mask cuts a sprite.</summary>
public sealed class SpriteMaskInteractionFeedback : FeedbackStep
{
    private static readonly ResetAtRestart _reset = new(() => FeedbackTypeAuthorized = true);

    public static bool FeedbackTypeAuthorized { get; set; } = true;

    public SpriteRenderer? TargetSpriteRenderer { get; set; }

    /// <summary>The mask. If it is null, the first mask in the scene is used.</summary>
    public SpriteMask? Mask { get; set; }

    public MaskInteraction MaskInteraction { get; set; }

    protected override void OnPlay()
    {
        if (!FeedbackTypeAuthorized || !TargetSpriteRenderer.Alive()) return;
        TargetSpriteRenderer.Mask = MaskInteraction == MaskInteraction.None ? null : Mask ?? Scenes.Find<SpriteMask>();
        TargetSpriteRenderer.ShowsOutsideMask = MaskInteraction == MaskInteraction.VisibleOutsideMask;
    }
}
