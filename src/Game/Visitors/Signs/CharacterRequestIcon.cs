namespace Fernhallow.Visitors;

/// <summary>Shows over a neighbour what it wishes for. A tap on the bubble is one on the neighbour.</summary>
public sealed class CharacterRequestIcon : Component
{
    private const float GrowingSeconds = 0.3f;

    private CharacterState _CurrentState = CharacterState.None;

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
            >= CharacterState.BuildClotheStore and <= CharacterState.BuildResourceUpgrade => "icon-request-build",
            CharacterState.Photo => "icon-request-photo",
            CharacterState.Pet => "icon-request-pet",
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
        if (icon != null) Signs.Request.Part("Icon").Get<Image>()!.Picture = Pictures.Get(icon);
        Show(Signs.Request, icon != null);
        Show(Signs.Film, film);
        if (state != CharacterState.Pet) Signs.Heart.Active = false;
    }

    public void DisableAllIcons()
    {
        if (Signs == null) return;
        Signs.Whole.Active = Signs.Request.Active = Signs.Film.Active = Signs.Heart.Active = false;
    }

    protected override void OnCreated()
    {
        Neighbour.OnCharacterInit += OnCharacterStateChange;
        Neighbour.OnCharacterUpdate += OnCharacterStateChange;
    }

    protected override void OnEnabled()
    {
        DisableAllIcons();
        Listen(() => ScreenshotUI.OnScreenshotEvent += OnCamera, () => ScreenshotUI.OnScreenshotEvent -= OnCamera);
    }

    /// <summary>Whoever began to wish for something during a picture shows it afterwards.</summary>
    private void OnCamera(bool isActive) => ChangeIconState(_CurrentState);

    private static void Show(SceneObject sign, bool shown)
    {
        if (shown && !sign.Active)
        {
            Tweens.Kill(sign.Transform);
            sign.Transform.Scale = Vector2.Zero;
            sign.Transform.ScaleTo(1, GrowingSeconds).With(Ease.OutBack);
        }
        sign.Active = shown;
    }
}
