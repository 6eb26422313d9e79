namespace Fernhallow;

/// <summary>Shows on the screen how far <see cref="TransitionController"/> is.</summary>
public sealed class CameraFade : CoverEffect
{
    /// <summary>The shared one unless given.</summary>
    public Wipe? fadeMaterial { get; set; }

    /// <summary>Covers the screen and shows it again.</summary>
    public void Fade() => Zelt.Transitions?.FadeIn(3, static () => Zelt.Transitions?.FadeOut(0.5f));

    protected override void OnCreated() => fadeMaterial ??= Resources.Load<Wipe>(TransitionController.MaterialPath);

    protected override void Cover(Painter painter, RectF screen) => fadeMaterial?.Draw(painter, screen);
}
