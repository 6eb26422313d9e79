namespace Fernhallow;

/// <summary>Covers the whole screen and shows it again. The player can't press anything until that is finished.</summary>
public sealed class TransitionController : Component
{
    public const string MaterialPath = "FadeMaterial/TransitionShaderWithTexture";

    private const float CoverSeconds = 0.4f;

    private Routine? fadeCoroutine;
    private int _fades;

    public event Action? EndFadeIn;
    public event Action? EndFadeOut;

    /// <summary>The look of the cover, which <see cref="CameraFade"/> draws. If it isn't set, the shared one is loaded.</summary>
    public Wipe FadeMaterial
    {
        get => field ??= Resources.Load<Wipe>(MaterialPath) ?? new Wipe();
        set
        {
            field = value;
            field.Covered = fadeValue;
        }
    }

    public Sprite? textureToStartWith { get; set; }

    /// <summary>
    /// Whether the screen is uncovered in the reverse order. If not, the parts that were covered first are also uncovered first.
    /// </summary>
    public bool pingPong { get; set; }

    /// <summary>The covered part of the screen, from 0 to 1.</summary>
    public float fadeValue { get; private set; }

    public Sprite? TransitionTexture { get => FadeMaterial.Pattern; set => FadeMaterial.Pattern = value; }

    public Sprite? PatternTexture { get => FadeMaterial.CoverSprite; set => FadeMaterial.CoverSprite = value; }

    public float FadeBorder { get => FadeMaterial.Border; set => FadeMaterial.Border = value; }

    public bool Negative { get => FadeMaterial.Reversed; set => FadeMaterial.Reversed = value; }

    public Color TransitionColor { get => FadeMaterial.Color; set => FadeMaterial.Color = value; }

    /// <summary>Whether the cover has the colour <see cref="TransitionColor"/>, even if <see cref="Wipe.CoverSprite"/> is set.</summary>
    public bool UseColor { get => FadeMaterial.IsPlain; set => FadeMaterial.IsPlain = value; }

    /// <summary>Covers the screen. This always takes the same time, whatever <paramref name="speed"/> is.</summary>
    public void FadeIn(float speed, Action? FadeInFinished = null) => Start(covers: true, CoverSeconds, FadeInFinished);

    /// <summary>Shows the screen again.</summary>
    /// <param name="speed">Seconds until the whole screen is visible.</param>
    public void FadeOut(float speed, Action? FadeOutFinished = null) => Start(covers: false, speed, FadeOutFinished);

    /// <summary>Covers the screen at once.</summary>
    public void ForceTransition() => Show(1);

    protected override void OnCreated()
    {
        Show(0);
        if (textureToStartWith != null) TransitionTexture = textureToStartWith;
    }

    private void Start(bool covers, float seconds, Action? finished)
    {
        _fades++; // the old routine compares this number when it ends, and then leaves the input disabled for the new routine
        fadeCoroutine?.Stop();
        fadeCoroutine = Run(Fade(covers, seconds, finished, _fades));
    }

    private IEnumerator<Wait> Fade(bool covers, float seconds, Action? finished, int number)
    {
        try
        {
            yield return Wait.EndOfFrame;
            EventSystem.Enabled = false;
            if (!pingPong) Negative = covers;
            var progress = covers ? 0f : 1f;
            while (covers ? fadeValue < 1 : fadeValue > 0)
            {
                progress += (covers ? 1 : -1) * (seconds > 0 ? Time.Delta / seconds : 1);
                Show(Math.Clamp(progress, 0, 1));
                yield return Wait.Frame;
            }
            (covers ? EndFadeIn : EndFadeOut).Raise();
            finished?.Invoke();
            yield return Wait.Frame;
        }
        finally
        {
            if (number == _fades) EventSystem.Enabled = true; // this also runs when the routine is stopped or this object is destroyed
        }
    }

    private void Show(float value) => FadeMaterial.Covered = fadeValue = value;
}
