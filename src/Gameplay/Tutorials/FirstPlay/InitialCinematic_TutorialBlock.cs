namespace Fernhallow;

/// <summary>
/// First step of the main tutorial: the opening text, the player's walk through the sleeping wood, and the title of the game.
/// </summary>
public sealed class InitialCinematic_TutorialBlock : FirstPlayStep
{
    /// <summary>Seconds from the start of the walk until the camera moves away from the player's figure.</summary>
    private const float SecondsInWood = 4;

    private SceneObject _walker = null!; // this field and the next one are set by OnTrigger
    private Figure _figure = null!;

    public required OpeningScreen Screen { get; init; }
    public float initialDelayTime { get; init; } = 2;

    /// <summary>Start of the figure's walk out of the wood, in world units.</summary>
    public Vector2 posicionInicial { get; init; } = new(2.6f, -1.2f);

    /// <summary>End of the figure's walk out of the wood, in world units.</summary>
    public Vector2 posicionFinal { get; init; } = new(0.95f, -0.2f);
    public float duracionMovimiento { get; init; } = 2;
    public Vector2 cameraOffset { get; init; }
    public float predefinedZoom { get; init; } = 0.45f;

    public override void OnTrigger()
    {
        base.OnTrigger();
        AvatarManager.Instance.SpawnAndConfigAvatar();
        _walker = AvatarManager.Instance.Avatar!;
        _figure = _walker.Part<Figure>();
        Screen.Owner.Active = true;
        CameraController.EnableCameraBounds(false);
        _figure.Play(FigureClips.Idle);
        _figure.LooksLeft = true;
        _walker.Transform.WorldPosition = posicionInicial;
        Screen.BringForward(_figure);
        Follow();
        CameraController.SetStaticZoom(predefinedZoom);
        Hud.EnableInGameUI(false, 0, 0);
        Run(Show());
    }

    public override void OnFinish()
    {
        base.OnFinish();
        Screen.Leave();
        CameraController.EnableCameraBounds(true);
    }

    private IEnumerator<Wait> Show()
    {
        yield return Wait.Seconds(initialDelayTime);
        Screen.initialText.FadeTo(1, 1.5f);
        var shownAt = Time.RealSeconds;
        yield return Wait.Seconds(3);
        // The text disappears after six seconds, or earlier after a tap. Taps in the first 2.5 seconds are ignored.
        yield return Wait.Until(() => Time.RealSeconds > shownAt + 6 || Touches.LastTime > shownAt + 2.5);
        Screen.initialText.FadeTo(0, 1);
        yield return Wait.Seconds(1);
        Screen.InitialTextCanvasGroup.FadeTo(0, 2);
        yield return Wait.Seconds(1);
        _figure.Play(FigureClips.Walk);
        Screen.OpenWood(SecondsInWood + 2);
        var walk = Tweens.To(_walker, () => _walker.Transform.WorldPosition, Step, posicionFinal, duracionMovimiento).With(Ease.Linear);
        yield return Wait.Until(() => !walk.Running);
        AvatarManager.Instance.ReservePlace();
        _figure.Play("char_action_LookUp_1");
        if (duracionMovimiento < SecondsInWood) yield return Wait.Seconds(SecondsInWood - duracionMovimiento);
        CameraController.EnableCameraBounds(true);
        CameraController.ZoomCamera(CloseUpZoom, 4, Ease.InOutQuad);
        CameraController.FocusIfNotVisible(CameraController.CameraSettingsSO.CinematicTutorialPosition, 4, 4, centerX: true, centerY: true);
        yield return Wait.Seconds(4);
        Screen.ShowTitle();
        yield return Wait.Seconds(1);
        SendAnalytic("ShowSnuvelTitle", "SessionTracking not initialized. EventName: ShowSnuvelTitle");
        Zelt.AudioManager?.PlaySoundOneShotByName("FanfarriaTitle_SFX_One Shoot");
        yield return Wait.Seconds(1);
        Screen.HideTitle();
        yield return Wait.Seconds(1);
        _figure.Play(FigureClips.Idle);
        ContinueWith(TutorialKeys.CleanVado);
    }

    private void Step(Vector2 place)
    {
        _walker.Transform.WorldPosition = place;
        Follow();
    }

    private void Follow() => CameraController.SetStaticPosition(_walker.Transform.WorldPosition + cameraOffset);
}
