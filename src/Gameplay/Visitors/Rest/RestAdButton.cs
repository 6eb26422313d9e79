namespace Fernhallow;

/// <summary>Button in the village that ends the tiredness of all neighbours after the player has watched an ad.</summary>
public sealed class RestAdButton : Component
{
    public required SceneObject _Button { get; init; }

    /// <summary>Replaces the button during its cooldown and shows the remaining time.</summary>
    public required SceneObject CooldownView { get; init; }
    public required Label Countdown { get; init; }

    private int _left;
    private bool _isOffered;

    /// <summary>Explains the offer and asks the player before the ad starts.</summary>
    public void Offer()
    {
        if (Zelt.Ads == null) MakeAllCharactersRest();
        else Ask(Ui.Key("Hud_RestAll"), Ui.Key("RestAll_Offer"), MakeAllCharactersRest);
    }

    public void MakeAllCharactersRest()
    {
        if (Zelt.Ads is { } ads) ads.ShowVideoAd((_, completed) => StartCooldown(completed), PlacementKeys.CharacterRestAD);
        else StartCooldown(true);
    }

    internal static void Ask(UiText title, UiText offer, Action watch) =>
        Dialogs.Ask(title, offer, (Ui.Key("RestAll_Later"), null), (Ui.Key("RestAll_Watch"), watch));

    internal static SceneObject Compose(InGameUIController hud)
    {
        var adIcon = Ui.Image("icon-video", RectLayout.At(1, 1, 56, 56, 2, 0));
        adIcon.Get<Image>()!.TakesTouches = true; // the icon extends beyond the button and must accept taps there, too
        var button = Round().Holding(adIcon);
        var resting = Round();
        (resting.Button().Interactable, resting.Button().DisabledReason) = (false, static () => Localization.Get("RestAll_Soon"));
        // The label is not a child of the button. The disabled button would make its children transparent.
        var time = Ui.Heading("", RectLayout.Center(110, 36, 0, 4), 28);
        var cooldownView = Ui.Container("Asleep", RectLayout.Fill(), resting, time).Hidden();
        var offer = new RestAdButton { _Button = button, CooldownView = cooldownView, Countdown = time.Label() };
        button.Button().Clicked += offer.Offer;
        return Ui.Container("Rest for all", RectLayout.At(0, 0, 110, 116, 30, 44), button, cooldownView).With(offer);

        static SceneObject Round() => Ui.RoundButton("icon-rest", Ui.Key("Hud_RestAll"), null, RectLayout.Center(0, 0), 0.8f);
    }

    protected override void OnStarted()
    {
        _Button.Active = false;
        Listen(() => RestCharactersController.OnCanRestAllCharacters += Show,
            () => RestCharactersController.OnCanRestAllCharacters -= Show);
        Listen(RestCharactersController.Instance, r => r.OnRestTimeUpdate += ShowTime, r => r.OnRestTimeUpdate -= ShowTime);
        Listen(CharactersManager.Instance, c => c.OnCharacterUnlocked += ShowFor, c => c.OnCharacterUnlocked -= ShowFor);
        RestCharactersController.Instance?.CheckADTimer();
    }

    private void StartCooldown(bool completed)
    {
        if (!completed) return;
        RestCharactersController.Instance?.MakeAllCharactersRest();
        // The ad may still cover the neighbours. So they greet later, together with the hint.
        PassingHint.Mention("KnowsRested", "Hint_AllRested", "Hint_AllRestedAgain", ShowWhoIsAwake);
    }

    private static void ShowWhoIsAwake()
    {
        foreach (var neighbour in CharactersManager.Instance?.CharactersInScene ?? []) neighbour.AnimatorController?.GreetInPassing();
    }

    private void ShowFor(ForestCharacter neighbour) => Show(_isOffered);

    /// <summary>Shows or hides the button. Without neighbours it is always hidden.</summary>
    private void Show(bool isOffered)
    {
        _isOffered = isOffered;
        _Button.Active = isOffered && CharactersManager.Instance?.CurrentCharactersNumber() > 0;
        CooldownView.Active = !isOffered && _left > 0;
    }

    private void ShowTime(float seconds)
    {
        _left = (int)MathF.Ceiling(MathF.Max(seconds, 0));
        Countdown.Text = $"{_left / 60}:{_left % 60:00}";
    }
}
