namespace Fernhallow;

/// <summary>Covers the whole screen and shows it again. Until it is done nothing can be pressed.</summary>
public sealed class TransitionController : Component
{
    public const string MaterialPath = "FadeMaterial/TransitionShaderWithTexture";

    private const float CoverSeconds = 0.4f;

    private Routine? fadeCoroutine;
    private int _fades;

    public event Action? EndFadeIn;
    public event Action? EndFadeOut;

    /// <summary>What <see cref="CameraFade"/> shows; the shared one unless given.</summary>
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

    /// <summary>Uncovers in the reverse order of covering; otherwise what was covered first is also uncovered first.</summary>
    public bool pingPong { get; set; }

    /// <summary>From 0, uncovered, to 1.</summary>
    public float fadeValue { get; private set; }

    public Sprite? TransitionTexture { get => FadeMaterial.Pattern; set => FadeMaterial.Pattern = value; }

    public Sprite? PatternTexture { get => FadeMaterial.CoverSprite; set => FadeMaterial.CoverSprite = value; }

    public float FadeBorder { get => FadeMaterial.Border; set => FadeMaterial.Border = value; }

    public bool Negative { get => FadeMaterial.Reversed; set => FadeMaterial.Reversed = value; }

    public Color TransitionColor { get => FadeMaterial.Color; set => FadeMaterial.Color = value; }

    /// <summary>Covers with the colour even when there is a pattern.</summary>
    public bool UseColor { get => FadeMaterial.IsPlain; set => FadeMaterial.IsPlain = value; }

    /// <summary>Covers the screen, always as fast.</summary>
    public void FadeIn(float speed, Action? FadeInFinished = null) => Start(covers: true, CoverSeconds, FadeInFinished);

    /// <summary>Shows the screen again within some seconds.</summary>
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
        _fades++; // whoever is replaced leaves the input to the next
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
            var way = covers ? 0f : 1f;
            while (covers ? fadeValue < 1 : fadeValue > 0)
            {
                way += (covers ? 1 : -1) * (seconds > 0 ? Time.Delta / seconds : 1);
                Show(Math.Clamp(way, 0, 1));
                yield return Wait.Frame;
            }
            (covers ? EndFadeIn : EndFadeOut).Raise();
            finished?.Invoke();
            yield return Wait.Frame;
        }
        finally
        {
            if (number == _fades) EventSystem.Enabled = true; // however it ends, also when this object goes
        }
    }

    private void Show(float value) => FadeMaterial.Covered = fadeValue = value;
}
