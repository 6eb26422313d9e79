/*
 * Runs the arrival as a small state machine around _FinishAnimation, which decides what a tap
 * does. Present opens the window and, once Show has started the animation, passes the neighbour to
 * the controller. Normally a tap skips to the looping animation and the next one closes; if the
 * animation ends by itself, OnShown makes the first tap close. In the main tutorial skipping is
 * impossible, and the button stays locked until the animation or the tutorial step releases it.
 * Hide resets all this and returns the figure.
 */
namespace Fernhallow;

/// <summary>
/// Window that shows the arrival of a new neighbour. The first tap skips the animation, the second tap closes the window.
/// </summary>
public sealed class CharacterBFD_UI : MenuWindow
{
    public const string BFDAnimationKey = "BFD_IN";
    public const string BFDLoopAnimationKey = "BFD_Loop";
    public const string Falling = "Meteorite_SFX_Gameplay_One Shoot";

    /// <summary>
    /// True while a tap would skip the animation, false once a tap closes the window.
    /// </summary>
    private bool _FinishAnimation = true;
    private bool _isWelcomed;
    private Subscription? _tutorial;

    public static event Action? OnBFDWindowClose;

    /// <summary>Raised when the player skips the animation.</summary>
    public static event Action? OnBFDTapExit;

    /// <summary>Object that holds the figure and the camera that renders it.</summary>
    public required SceneObject _BFDSceneObject { get; init; }
    public required BFDAnimationController _BFDController { get; init; }
    public required Animator _BFDAnimator { get; init; }
    public required Button _closeButton { get; init; }
    public required SceneObject closeText { get; init; }

    internal bool IsShown { get; private set; }

    private static bool IsMainTutorial => GameStates.Is(GameState.MainTutorial);

    public override void Show(float animationTime, UITransitionType animationType, float showDelay, Action? OnComplete = null)
    {
        base.Show(animationTime, animationType, showDelay, OnComplete);
        _BFDSceneObject.Active = _BFDAnimator.Enabled = true;
        _BFDAnimator.Play(BFDAnimationKey);
        (_isWelcomed, IsShown) = (false, true);
        if (!IsMainTutorial) return;
        var tutorials = FernhallowTutorialController.Instance;
        // Drops the subscription from an earlier showing, so that the event does not call
        // EnableCloseBFD twice.
        _tutorial?.Dispose();
        _tutorial = Listen(tutorials, l => l.OnTutorialFinishedEvent += EnableCloseBFD, l => l.OnTutorialFinishedEvent -= EnableCloseBFD);
        EnableCloseBFD(false);
        _FinishAnimation = false;
    }

    public override void Hide(float animationTime, UITransitionType animationType, Action? OnComplete = null)
    {
        base.Hide(animationTime, animationType, OnComplete);
        _FinishAnimation = true;
        OnClickClose();
        _BFDController.ClearStage();
        // IsShown may turn false only after ClearStage: NewCharacterIntroduction waits for it and
        // then places the neighbour in the village, which may need the same pooled figure.
        _BFDSceneObject.Active = _BFDAnimator.Enabled = IsShown = false;
        OnBFDWindowClose.Raise();
    }

    public void EnableCloseBFD(bool enable)
    {
        _closeButton.Interactable = enable;
        closeText.Active = enable;
    }

    /// <summary>Stops the sound of the falling star.</summary>
    public void OnClickClose()
    {
        if (Zelt.AudioManager?.GetAudioSourceOfAudioPlayingByName(Falling) != null) Zelt.AudioManager.StopCurrentSFXPlaying(Falling);
    }

    public void OnTapExit()
    {
        if (!IsCanvasActive) return;
        if (!_FinishAnimation)
        {
            MenuController.Instance.GoBack();
            return;
        }
        _FinishAnimation = false;
        // Skipping can jump over the animation's "Welcome" event, so the tune is started here;
        // _isWelcomed prevents a repeat.
        Welcome();
        OnBFDTapExit.Raise();
        _BFDAnimator.Play(BFDLoopAnimationKey);
    }

    /// <summary>Opens the window with this neighbour.</summary>
    internal void Present(ForestCharacter guest)
    {
        MenuController.Instance.ShowWindow(this, hideOtherWindows: true);
        // If the menu did not show the window, no figure is taken from the pool, as no Hide would
        // return it.
        if (IsShown) _BFDController.OnCharacterUnlocked(guest);
    }

    /// <summary>Plays the tune for a new neighbour, at most once for each arrival.</summary>
    internal void Welcome()
    {
        if (!_isWelcomed) Zelt.AudioManager?.PlaySoundOneShotByName("NewNeighbour_SFX_One Shoot");
        _isWelcomed = true;
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        // The theatre is not part of the canvas and has to be added to the scene itself. It stays
        // hidden until Show.
        Scenes.Add(_BFDSceneObject.Hidden());
        Listen(() => BFDAnimationController.OnFinishedAnimation += OnShown, () => BFDAnimationController.OnFinishedAnimation -= OnShown);
    }

    private void OnShown()
    {
        // In the main tutorial Show has already cleared _FinishAnimation, so only the button has
        // to be released.
        if (IsMainTutorial) EnableCloseBFD(true);
        else _FinishAnimation = false;
    }
}
