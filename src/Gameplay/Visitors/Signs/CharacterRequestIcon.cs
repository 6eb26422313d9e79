namespace Fernhallow;

/// <summary>
/// Shows a neighbour's wish in a bubble over its head. A tap on the bubble counts as a tap on the neighbour. Derived classes can also react
/// to other events of the neighbour.
/// </summary>
public class CharacterRequestIcon : Component
{
    /// <summary>Seconds between two displays of the advice about photos.</summary>
    private const float AdviceSeconds = 45;
    /// <summary>Seconds for which the advice is displayed.</summary>
    private const float SecondsToRead = 8;

    private static readonly Vector2 _toBubble = new(0, 1);
    private static readonly Vector2 _toFace = new(0, 0.5f);

    private CharacterState _CurrentState = CharacterState.None;
    private Routine? _cameraMove;
    private Routine? _photoAdvice;

    /// <summary>Icon of the wish for a building.</summary>
    public Sprite _EssentialTaskSprite { get; init; } = Sprites.Get("icon-request-build");
    public Sprite _NeedPhotoSprite { get; init; } = Sprites.Get("icon-photo");
    public Sprite _RequestPetSprite { get; init; } = Sprites.Get("icon-request-pet");

    /// <summary>Duration of the animation in which a bubble grows, in seconds.</summary>
    public float _AnimationDuration { get; init; } = 0.3f;

    /// <summary>Positions of all wishes that the player can tap now.</summary>
    internal static IEnumerable<Vector2> WithinReach => (CharactersManager.Instance?.CharactersInScene ?? [])
        .Where(static n => n.Owner.Get<CharacterRequestIcon>()?.Icons?.Request.Button().IsReachable == true)
        .Select(static n => n.Owner.Transform.WorldPosition + _toBubble);

    internal VisitorIcons? Icons { get; private set; }

    /// <summary>Whether the bubble is inside the screen. Goods or controls may still cover it.</summary>
    internal bool IsInView => IsOnScreen(_toBubble);

    private CharacterRequest Neighbour => field ??= Require<CharacterRequest>();

    public void OnCharacterStateChange(ForestCharacter character)
    {
        _CurrentState = (CharacterState)character.CurrentCharacterState;
        ShowState();
    }

    /// <summary>
    /// Updates the bubble to the neighbour's current wish. While the player is still petting the neighbour, a new wish stays hidden.
    /// </summary>
    internal void ShowState() => ChangeIconState(Owner.Get<CharacterHeartIcon>()?.IsFull == true ? CharacterState.None : _CurrentState);

    public void ChangeIconState(CharacterState state)
    {
        var icon = GameStates.Is(GameState.Photo) ? null : state switch
        {
            >= CharacterState.BuildClotheStore => _EssentialTaskSprite,
            CharacterState.Photo => _NeedPhotoSprite,
            CharacterState.Pet => _RequestPetSprite,
            _ => null,
        };
        var hasAd = !GameStates.Is(GameState.Photo) && state == CharacterState.Resting && Neighbour.HasRestAdAvailable;
        if (icon == null && !hasAd)
        {
            DisableAllIcons();
            return;
        }
        var isNew = Icons is not { Root.Active: true };
        var visitorIcons = CreateIcons();
        visitorIcons.Root.Active = true;
        UpdateVisibility();
        if (isNew && Running) _cameraMove = Run(MoveIntoView());
        if (icon != null) visitorIcons.Request.Part("Icon").Get<Image>()!.Sprite = icon;
        Show(visitorIcons.Request, icon != null);
        Show(visitorIcons.Ad, hasAd);
        if (state != CharacterState.Pet) visitorIcons.Heart.Active = false;
        if (state != CharacterState.Photo) StopPhotoAdvice();
        else if (Running && _photoAdvice is not { Running: true }) _photoAdvice = Run(RepeatPhotoAdvice(visitorIcons.PhotoAdvice));
    }

    /// <summary>
    /// Returns the icons and creates them if necessary. New icons are hidden, because the first wish may begin while the player takes a
    /// photo.
    /// </summary>
    internal VisitorIcons CreateIcons()
    {
        if (Icons != null) return Icons;
        Icons = new VisitorIcons(Owner, Neighbour.AnimatorController?.Figure.Size ?? 1, Neighbour.OnRequestClick);
        Icons.Root.Active = false;
        return Icons;
    }

    public void DisableAllIcons()
    {
        if (Icons == null) return;
        _cameraMove?.Stop();
        StopPhotoAdvice();
        Icons.Root.Active = Icons.Request.Active = Icons.Ad.Active = Icons.Heart.Active = false;
    }

    /// <summary>Called when the neighbour has been assigned to another building.</summary>
    public virtual void OnBuildingDataChange(BuildingData buildingData) { }

    /// <param name="time">Progress of the rest, from 0 to 1.</param>
    public virtual void OnRestTimeUpdate(float time) { }

    /// <summary>Changes the colour of the icon according to the progress of a rest.</summary>
    public virtual void ChangeColor(float limit) { }

    /// <summary>Shows that no building is available for the neighbour.</summary>
    public virtual void MakeNoBuildingAvailableEffect() { }

    /// <summary>Ends the effect of <see cref="MakeNoBuildingAvailableEffect"/>.</summary>
    public virtual void ReturnAnimationTargetsToWhite() { }

    /// <summary>Called when a tutorial shows or hides the icon.</summary>
    public virtual void OnTutorialStep(bool isRequestActive) { }

    /// <summary>Hides the icon while the player takes a photo, and shows the current wish afterwards.</summary>
    public void OnScreenshotEvent(bool isActiveScreenshot) => ShowState();

    protected override void OnCreated()
    {
        Neighbour.OnCharacterInit += OnCharacterStateChange;
        Neighbour.OnCharacterUpdate += OnCharacterStateChange;
        Neighbour.OnBuildingChange += OnBuildingDataChange;
        Neighbour.OnRestTimeUpdate += OnRestTimeUpdate;
        Neighbour.OnTutorialStep += OnTutorialStep;
    }

    protected override void OnEnabled()
    {
        DisableAllIcons();
        Listen(() => ScreenshotUI.OnScreenshotEvent += OnScreenshotEvent, () => ScreenshotUI.OnScreenshotEvent -= OnScreenshotEvent);
        Listen(() => StoryMode.OnTalk += UpdateVisibility, () => StoryMode.OnTalk -= UpdateVisibility);
    }

    /// <summary>Hides the icons during dialogues, and while a copy of the neighbour is shown elsewhere, for example in a moment.</summary>
    internal void UpdateVisibility() =>
        Icons?.Root.Get<Canvas>()!.Enabled = !StoryMode.HidesIcons && Neighbour.AnimatorController is not { IsReplacedByDouble: true };

    /// <summary>
    /// Moves the camera if goods or controls cover a new wish, or if the bubble is outside the screen while the player sees the neighbour.
    /// The camera waits until the player is idle. For an ad it doesn't move.
    /// </summary>
    private IEnumerator<Wait> MoveIntoView()
    {
        yield return Wait.Seconds(2 * _AnimationDuration); // waits until the bubble has grown, because it can't be tapped before
        yield return Wait.Until(() => GameStates.IsPlayerIdle && Icons!.Request.Active && (IsInView || IsOnScreen(_toFace))
            && Icons.Root.Get<Canvas>()!.Enabled);
        if (!Icons!.Request.Button().IsReachable)
            CameraController.instance.OrNull()?.BringIntoView(Owner.Transform.WorldPosition, 1.8f, keepVisible: WithinReach);
    }

    /// <param name="fromFeet">Offset from the neighbour's feet, in world units.</param>
    private bool IsOnScreen(Vector2 fromFeet) =>
        Camera.Main?.ToViewport(Owner.Transform.WorldPosition + fromFeet) is { X: > 0 and < 1, Y: > 0 and < 1 };

    /// <summary>Explains from time to time that the neighbour waits for a photo, until the player has taken the first one.</summary>
    private static IEnumerator<Wait> RepeatPhotoAdvice(SceneObject advice)
    {
        while (!RequestPhoto.IsKnown)
        {
            advice.Active = true;
            yield return Wait.Seconds(SecondsToRead);
            advice.Active = false;
            yield return Wait.Seconds(AdviceSeconds);
        }
    }

    private void StopPhotoAdvice()
    {
        _photoAdvice?.Stop();
        Icons?.PhotoAdvice.Active = false;
    }

    private void Show(SceneObject icon, bool shown)
    {
        if (shown && !icon.Active)
        {
            Tweens.Kill(icon.Transform);
            icon.Transform.Scale = Vector2.Zero;
            icon.Transform.ScaleTo(1, _AnimationDuration).With(Ease.OutBack);
        }
        icon.Active = shown;
    }
}
