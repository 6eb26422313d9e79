namespace Fernhallow;

/// <summary>
/// Shows over a neighbour what it wishes for. A tap on the bubble is one on the neighbour. What else happens to the neighbour it hears,
/// too, and leaves it to icons that derive from it and show more.
/// </summary>
public class CharacterRequestIcon : Component
{
    /// <summary>Seconds in which the words about a pose are away, and in which they stay.</summary>
    private const float AdviceSeconds = 45;
    private const float SecondsToRead = 8;

    private static readonly Vector2 _toBubble = new(0, 1);

    private CharacterState _CurrentState = CharacterState.None;
    private Routine? _reaching;
    private Routine? _posing;

    /// <summary>Somebody asks for a building, for a picture, or to be stroked.</summary>
    public Sprite _EssentialTaskSprite { get; init; } = Sprites.Get("icon-request-build");
    public Sprite _NeedPhotoSprite { get; init; } = Sprites.Get("icon-photo");
    public Sprite _RequestPetSprite { get; init; } = Sprites.Get("icon-request-pet");

    /// <summary>Seconds in which a bubble grows.</summary>
    public float _AnimationDuration { get; init; } = 0.3f;

    /// <summary>Where the wishes hang that can be tapped now.</summary>
    internal static IEnumerable<Vector2> WithinReach => (CharactersManager.Instance?.CharactersInScene ?? [])
        .Where(static n => n.Owner.Get<CharacterRequestIcon>()?.Icons?.Request.Button().IsReachable == true)
        .Select(static n => n.Owner.Transform.WorldPosition + _toBubble);

    internal VisitorIcons? Icons { get; private set; }

    private bool IsInView => Camera.Main?.ToViewport(Owner.Transform.WorldPosition + _toBubble) is { X: > 0 and < 1, Y: > 0 and < 1 };

    private CharacterRequest Neighbour => field ??= Require<CharacterRequest>();

    public void OnCharacterStateChange(ForestCharacter character)
    {
        _CurrentState = (CharacterState)character.CurrentCharacterState;
        ShowState();
    }

    /// <summary>Shows what it wishes for now. Under a hand that still strokes nothing new comes up.</summary>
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
        var film = !GameStates.Is(GameState.Photo) && state == CharacterState.Resting && Neighbour.HasRestAdAvailable;
        if (icon == null && !film)
        {
            DisableAllIcons();
            return;
        }
        var isNew = Icons is not { Root.Active: true };
        var signs = CreateIcons();
        signs.Root.Active = true;
        UpdateVisibility();
        if (isNew && Running) _reaching = Run(MoveIntoView());
        if (icon != null) signs.Request.Part("Icon").Get<Image>()!.Sprite = icon;
        Show(signs.Request, icon != null);
        Show(signs.Ad, film);
        if (state != CharacterState.Pet) signs.Heart.Active = false;
        if (state != CharacterState.Photo) StopPosing();
        else if (Running && _posing is not { Running: true }) _posing = Run(Pose(signs.PhotoAdvice));
    }

    /// <summary>Nothing of them is seen yet: the first wish may begin while a picture is taken.</summary>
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
        _reaching?.Stop();
        StopPosing();
        Icons.Root.Active = Icons.Request.Active = Icons.Ad.Active = Icons.Heart.Active = false;
    }

    /// <summary>It belongs to another building now.</summary>
    public virtual void OnBuildingDataChange(BuildingData buildingData) { }

    /// <param name="time">How far its rest is, from 0 to 1.</param>
    public virtual void OnRestTimeUpdate(float time) { }

    /// <summary>The colour for a rest that has got so far.</summary>
    public virtual void ChangeColor(float limit) { }

    /// <summary>There is no building for it to go to.</summary>
    public virtual void MakeNoBuildingAvailableEffect() { }

    /// <summary>Ends that effect.</summary>
    public virtual void ReturnAnimationTargetsToWhite() { }

    /// <summary>A lesson wants the icon to be seen, or not.</summary>
    public virtual void OnTutorialStep(bool isRequestActive) { }

    /// <summary>Whoever began to wish for something during a picture shows it afterwards.</summary>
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

    /// <summary>Nothing sticks out behind whoever speaks, nor where nobody stands.</summary>
    internal void UpdateVisibility() =>
        Icons?.Root.Get<Canvas>()!.Enabled = !StoryMode.HidesIcons && Neighbour.AnimatorController is not { IsReplacedByDouble: true };

    /// <summary>Where goods or counters lie over a new wish, the camera brings it out as soon as the player only watches. The offer of a
    /// film moves no map.</summary>
    private IEnumerator<Wait> MoveIntoView()
    {
        yield return Wait.Seconds(2 * _AnimationDuration); // as long as it grows nobody could tap it
        yield return Wait.Until(() => GameStates.IsPlayerIdle && Icons!.Request.Active && IsInView && Icons.Root.Get<Canvas>()!.Enabled);
        if (!Icons!.Request.Button().IsReachable)
            CameraController.instance.OrNull()?.BringIntoView(Owner.Transform.WorldPosition, 1.8f, keepVisible: WithinReach);
    }

    /// <summary>Who has never taken a picture is told why somebody stands there, at once and now and then. Later the bubble is enough.
    /// </summary>
    private static IEnumerator<Wait> Pose(SceneObject advice)
    {
        while (!RequestPhoto.IsKnown)
        {
            advice.Active = true;
            yield return Wait.Seconds(SecondsToRead);
            advice.Active = false;
            yield return Wait.Seconds(AdviceSeconds);
        }
    }

    private void StopPosing()
    {
        _posing?.Stop();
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
