namespace Fernhallow.Visitors;

/// <summary>
/// Shows over a neighbour what it wishes for. A tap on the bubble is one on the neighbour. What else happens to the neighbour it hears,
/// too, and leaves it to icons that derive from it and show more.
/// </summary>
public class CharacterRequestIcon : Component
{
    private CharacterState _CurrentState = CharacterState.None;

    /// <summary>Somebody asks for a building, for a picture, or to be stroked.</summary>
    public Picture _EssentialTaskSprite { get; init; } = Pictures.Get("icon-request-build");
    public Picture _NeedPhotoSprite { get; init; } = Pictures.Get("icon-request-photo");
    public Picture _RequestPetSprite { get; init; } = Pictures.Get("icon-request-pet");

    /// <summary>Seconds in which a bubble grows.</summary>
    public float _AnimationDuration { get; init; } = 0.3f;

    internal VisitorSigns? Signs { get; private set; }

    private CharacterRequest Neighbour => field ??= Require<CharacterRequest>();

    public void OnCharacterStateChange(ForestCharacter character)
    {
        _CurrentState = (CharacterState)character.CurrentCharacterState;
        ChangeIconState(_CurrentState);
    }

    public void ChangeIconState(CharacterState state)
    {
        var icon = Play.Is(PlayMode.Photo) ? null : state switch
        {
            >= CharacterState.BuildClotheStore and <= CharacterState.BuildResourceUpgrade => _EssentialTaskSprite,
            CharacterState.Photo => _NeedPhotoSprite,
            CharacterState.Pet => _RequestPetSprite,
            _ => null,
        };
        var film = !Play.Is(PlayMode.Photo) && state == CharacterState.Resting && Neighbour.HasRestAdAvailable;
        if (icon == null && !film)
        {
            DisableAllIcons();
            return;
        }
        Signs ??= new VisitorSigns(Owner, Neighbour.AnimatorController?.Figure.Size ?? 1, Neighbour.OnRequestClick);
        Signs.Whole.Active = true;
        if (icon != null) Signs.Request.Part("Icon").Get<Image>()!.Picture = icon;
        Show(Signs.Request, icon != null);
        Show(Signs.Film, film);
        if (state != CharacterState.Pet) Signs.Heart.Active = false;
    }

    public void DisableAllIcons()
    {
        if (Signs == null) return;
        Signs.Whole.Active = Signs.Request.Active = Signs.Film.Active = Signs.Heart.Active = false;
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
    public void OnScreenshotEvent(bool isActiveScreenshot) => ChangeIconState(_CurrentState);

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
    }

    private void Show(SceneObject sign, bool shown)
    {
        if (shown && !sign.Active)
        {
            Tweens.Kill(sign.Transform);
            sign.Transform.Scale = Vector2.Zero;
            sign.Transform.ScaleTo(1, _AnimationDuration).With(Ease.OutBack);
        }
        sign.Active = shown;
    }
}
