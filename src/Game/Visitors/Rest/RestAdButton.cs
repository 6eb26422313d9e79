using Fernhallow.Tutorials;

namespace Fernhallow.Visitors;

/// <summary>The button in the village that gives everybody a rest, for a film.</summary>
public sealed class RestAdButton : Component
{
    /// <summary>Whoever clicks three times on what offers a film hasn't answered yet.</summary>
    private const double SecondsOfClicks = 0.35;

    public required SceneObject _Button { get; init; }

    /// <summary>Time until it does something again, when it shows although it was just used.</summary>
    public required Label Countdown { get; init; }

    private int _shown = -1;
    private bool _isOffered;

    /// <summary>A film begins only for whoever knows what it is for.</summary>
    public void Offer()
    {
        if (Zelt.Ads == null) MakeAllCharactersRest();
        else Ask(Ui.Key("Hud_RestAll"), Ui.Key("RestAll_Offer"), MakeAllCharactersRest);
    }

    public void MakeAllCharactersRest()
    {
        if (Zelt.Ads is { } films) films.ShowVideoAd((_, completed) => Rest(completed), PlacementKeys.CharacterRestAD);
        else Rest(true);
    }

    internal static void Ask(Words title, Words offer, Action watch)
    {
        Dialogs.Ask(title, offer, (Ui.Key("RestAll_Later"), null), (Ui.Key("RestAll_Watch"), watch));
        Touches.AwaitRest(SecondsOfClicks);
    }

    internal static SceneObject Compose(InGameUIController hud)
    {
        var time = Ui.Heading("", RectLayout.At(0.5f, 0, 150, 30, 0, 26), 20);
        var film = Ui.Picture("icon-video", RectLayout.At(1, 1, 56, 56, 2, 0));
        film.Get<Image>()!.TakesTouches = true; // also where it hangs out of the button
        var button = Ui.RoundButton("icon-rest", Ui.Key("Hud_RestAll"), null, RectLayout.Center(0, 0), 0.8f).Holding(film, time);
        var offer = new RestAdButton { _Button = button, Countdown = time.Label() };
        button.Button().Clicked += offer.Offer;
        return Ui.Area("Rest for all", RectLayout.At(0, 0, 110, 116, 30, 44), button).With(offer);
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

    private void Rest(bool completed)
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
    }

    private void ShowTime(float seconds)
    {
        var whole = (int)MathF.Ceiling(MathF.Max(seconds, 0));
        if (whole == _shown) return;
        _shown = whole;
        Countdown.Text = whole == 0 ? "" : $"{whole / 60}:{whole % 60:00}";
    }
}
