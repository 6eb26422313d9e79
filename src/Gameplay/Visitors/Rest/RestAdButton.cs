namespace Fernhallow;

/// <summary>The button in the village that gives everybody a rest, for a film.</summary>
public sealed class RestAdButton : Component
{
    public required SceneObject _Button { get; init; }

    /// <summary>Lies in its place after a use, and tells when it comes back.</summary>
    public required SceneObject CooldownView { get; init; }
    public required Label Countdown { get; init; }

    private int _left;
    private bool _isOffered;

    /// <summary>A film begins only for whoever knows what it is for.</summary>
    public void Offer()
    {
        if (Zelt.Ads == null) MakeAllCharactersRest();
        else Ask(Ui.Key("Hud_RestAll"), Ui.Key("RestAll_Offer"), MakeAllCharactersRest);
    }

    public void MakeAllCharactersRest()
    {
        if (Zelt.Ads is { } films) films.ShowVideoAd((_, completed) => StartCooldown(completed), PlacementKeys.CharacterRestAD);
        else StartCooldown(true);
    }

    internal static void Ask(UiText title, UiText offer, Action watch) =>
        Dialogs.Ask(title, offer, (Ui.Key("RestAll_Later"), null), (Ui.Key("RestAll_Watch"), watch));

    internal static SceneObject Compose(InGameUIController hud)
    {
        var film = Ui.Image("icon-video", RectLayout.At(1, 1, 56, 56, 2, 0));
        film.Get<Image>()!.TakesTouches = true; // also where it hangs out of the button
        var button = Round().Holding(film);
        var resting = Round();
        (resting.Button().Interactable, resting.Button().DisabledReason) = (false, static () => Localization.Get("RestAll_Soon"));
        var time = Ui.Heading("", RectLayout.Center(110, 36, 0, 4), 28); // beside the faint button, or it would be faint, too
        var asleep = Ui.Container("Asleep", RectLayout.Fill(), resting, time).Hidden();
        var offer = new RestAdButton { _Button = button, CooldownView = asleep, Countdown = time.Label() };
        button.Button().Clicked += offer.Offer;
        return Ui.Container("Rest for all", RectLayout.At(0, 0, 110, 116, 30, 44), button, asleep).With(offer);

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
        PassingHint.Mention("KnowsRested", "Hint_AllRested", "Hint_AllRestedAgain", ShowWhoIsAwake); // behind the film nobody would see it
    }

    private static void ShowWhoIsAwake()
    {
        foreach (var neighbour in CharactersManager.Instance?.CharactersInScene ?? []) neighbour.AnimatorController?.GreetInPassing();
    }

    private void ShowFor(ForestCharacter neighbour) => Show(_isOffered);

    /// <summary>In an empty village nobody could rest.</summary>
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
