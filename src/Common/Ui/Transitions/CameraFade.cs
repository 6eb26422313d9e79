namespace Fernhallow;

/// <summary>Draws the cover of the <see cref="TransitionController"/> on the screen.</summary>
public sealed class CameraFade : CoverEffect
{
    /// <summary>The look of the cover. If it isn't set, the same look as in the <see cref="TransitionController"/> is used.</summary>
    public Wipe? fadeMaterial { get; set; }

    /// <summary>Covers the screen, and then shows it again.</summary>
    public void Fade() => Zelt.Transitions?.FadeIn(3, static () => Zelt.Transitions?.FadeOut(0.5f));

    protected override void OnCreated() => fadeMaterial ??= Resources.Load<Wipe>(TransitionController.MaterialPath);

    protected override void Cover(Painter painter, RectF screen) => fadeMaterial?.Draw(painter, screen);
}
