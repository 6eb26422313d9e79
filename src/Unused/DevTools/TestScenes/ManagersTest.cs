/*
 * Builds a page of buttons and text fields with which a tester calls the game's services by hand.
 * Compose creates the widgets and one ManagersTest, and connects the two. Many commands reach a
 * shared service through Zelt with a null check, so without that service they do nothing or use a
 * default value. The popup commands share one path: Open fetches a popup by name, the caller fills
 * in texts and callbacks, and Push hands it to the popup service. The advertisement button follows
 * the availability that the ad service reports.
 */
namespace Fernhallow;

/// <summary>Test page that calls services by hand, such as ads, sounds, popups and notifications.</summary>
public sealed class ManagersTest : Component
{
    private ulong _adaptiveOne;
    private ulong _adaptiveTwo;

    public required Button videoAdButton { get; init; }
    public required Label videoAdTitle { get; init; }
    public required RateMeManager Rating { get; init; }
    public required ParticleController Particles { get; init; }
    public Sprite? targetSprite { get; init; }

    internal static SceneObject Compose()
    {
        // The click is connected further down, because its handler reads the placement field,
        // which doesn't exist yet.
        var video = DevUi.Button("Watch", null, At(450, 0, 120));
        var title = DevUi.Text("", At(130, 0, 310));
        var sound = DevUi.Field("Name of a sound", "FX_Plop", null, At(130, 1, 440));
        var popup = DevUi.Field("Name of a popup", "ModalPopup", null, At(130, 2, 440));
        var placement = DevUi.Field("Name of a placement", "FreeCoins", null, At(130, 3, 440));
        var pointers = DevUi.Checkbox("Pointers", PointerInput.IsShown, TestPointers, At(620, 0, 240));
        var counter = Ui.Image("icon-coin", RectLayout.At(1, 1, 64, 64));
        var flights = ParticleController.Compose();
        flights.Get<ParticleController>()!.ParticleTargets = [counter.Transform];
        var test = new ManagersTest
        {
            videoAdButton = video.Button(), videoAdTitle = title.Label(), targetSprite = Sprites.Get("icon-coin"),
            Rating = new RateMeManager { HasCustomProjectBehaviour = true }, Particles = flights.Get<ParticleController>()!,
        };
        // Reads the field at the moment of the click, so the commands use what the tester has
        // typed and not the initial text.
        string Typed(SceneObject field) => field.Get<InputField>()!.Value;
        // The namespace is written out because the local variable test hides the class of that
        // name.
        video.Button().Clicked += () => Fernhallow.test.CallVideoAd(Typed(placement));
        return Ui.Container(nameof(ManagersTest), RectLayout.Fill(),
            DevUi.Text("Video", At(0, 0, 120)), title, video, pointers, DevUi.Text("Sound", At(0, 1, 120)), sound,
            DevUi.Text("Popup", At(0, 2, 120)), popup, DevUi.Text("Placement", At(0, 3, 120)), placement,
            DevUi.OperationButtons(RectLayout.Fill(top: 220),
                ("CallRateMePopup", test.Rating.ShowDialog), ("CallNotification", CallNotification),
                ("TakeScreenshoot", static () => Zelt.Share?.TakeFullScreenshoot()),
                ("TakePortionShoot", static () => Zelt.Share?.TakeRectTransformScreenshoot()),
                ("TakeSecondCameraShoot", static () => Zelt.Share?.TakeSecondCameraScreenshoot()),
                ("PlayBGM", () => Zelt.AudioManager?.PlaySoundOneShotByName(Typed(sound))),
                ("StopAll", static () => Zelt.AudioManager?.StopMusic()),
                ("PlayAdaptiveSoundOne", test.PlayAdaptiveSoundOne), ("PlayAdaptiveTwo", test.PlayAdaptiveTwo),
                ("CallInterstitial", Fernhallow.test.CallInterstitial), ("CallOfferwall", Fernhallow.test.CallOfferwall),
                ("OpenSimpleAlert", OpenSimpleAlert), ("OpenAlertByName", () => OpenAlertByName(Typed(popup))),
                ("OpenGeneralPopup", static () => OpenGeneralPopup("CheatsPopup")),
                ("OpenConfirmAlert", OpenConfirmAlert), ("GetCountry", GetCountry),
                ("OnPasswordSuccess", static () => OnPasswordSuccess(Answer())), ("OnPasswordError", OnPasswordError),
                ("LogLoginEvent", LogLoginEvent), ("LogFirEvent", LogFirEvent),
                ("TestSaveManagerOnItem", TestSaveManagerOnItem), ("TestSpawnParticles", test.TestSpawnParticles)),
            counter, flights) // the counter and the flying coins are in front of the buttons
            .With(test, test.Rating);

        // Rows are 52 apart and 42 high, which leaves a gap of 10. Row 3 starts 156 below row 0
        // and ends at 198, so it stays above the command buttons, which start at 220.
        static RectLayout At(float x, int row, float width) => RectLayout.At(0, 1, width, 42, x, -row * 52);
    }

    public static void TestPointers(bool status) => PointerInput.SetActive(status, true);

    public static void OnPasswordSuccess(RewardResponse res)
    {
        // The pattern also fails for null, so a missing or empty list logs nothing. Of several
        // rewards, only the first is logged.
        if (res.bundles is not [var first, ..]) return;
        Log.Info("Success : " + first.reward_name);
        Log.Info("Quantity : " + Numbers.Format(first.quantity));
        Log.Info("Message : " + first.reply);
    }

    /// <summary>Empty method for experiments.</summary>
    public static void LogFirEvent() { }

    /// <inheritdoc cref="LogFirEvent"/>
    public static void TestSaveManagerOnItem() { }

    public static void OnPasswordError() => Log.Info("Password Error");

    protected override void OnStarted()
    {
        Log.Info(Owner.Name + "Play Music");
        // Sets the first state of the button, because a subscription alone doesn't tell whether an
        // ad is there now. Without an ad service the button is disabled.
        OnAdAvailable(Zelt.Ads?.IsAdAvaible() ?? false);
    }

    protected override void OnEnabled() =>
        Listen(Zelt.Ads, a => a.onVideoAdAvaible += OnAdAvailable, a => a.onVideoAdAvaible -= OnAdAvailable);

    private static RewardResponse Answer() =>
        new() { success = 1, bundles = [new RewardResponseData { reward_name = "Coins", quantity = 5, reply = "Enjoy!" }] };

    private static void CallNotification() =>
        Zelt.Notifications?.CreateNotification(30, "Custom Notification 01", "Ruzidudaredov", "daily_notify");

    private static void LogLoginEvent()
    {
        if (FirebaseManager.analyticsInitialized) Zelt.Firebase?.EventLogin();
    }

    private static void OpenSimpleAlert()
    {
        if (Open<ModalPopup>("LanguageModalPopup") is not { } popup) return;
        // An assignment through ?. is skipped if the popup has no such label, so a popup without a
        // title or a message can still be pushed.
        popup.title?.Text = "Language";
        popup.message?.Text = "A popup of its own, called by its name.";
        popup.SetOpenCloseCallbacks(static () => Log.Info("On Alert Opened"), static () => Log.Info("On Alert Closed"));
        popup.SetOnAccept(Pop);
        Push(popup);
    }

    private static void OpenAlertByName(string name)
    {
        if (Open<ModalPopup>(name) is not { } popup) return;
        popup.title?.Text = name;
        popup.SetOnAccept(Pop);
        Push(popup);
    }

    private static void OpenGeneralPopup(string popupname)
    {
        if (Open<ModalWithClosePopup>(popupname) is not { } popup) return;
        popup.SetOnAccept(Pop);
        popup.SetonClose(Pop);
        Push(popup);
    }

    /// <summary>
    /// Yes opens the modal dialog without a Pop, so the confirmation isn't removed first. No logs a
    /// line and removes it.
    /// </summary>
    private static void OpenConfirmAlert() => Ask("Anuncio", "¿Quieres ver un anuncio?", "No", "Yes", static () =>
    {
        Log.Info("Confirmation Cancel");
        Pop();
    }, OpenModalDialog);

    /// <summary>
    /// Accepting this dialog asks one more question, again without a Pop. Coming from
    /// OpenConfirmAlert, that is the third popup pushed in a row, so both answers use CloseAll
    /// instead of removing just one.
    /// </summary>
    private static void OpenModalDialog()
    {
        if (Open<ModalPopup>("ModalPopup") is not { } popup) return;
        popup.title?.Text = "Modal Dialog";
        popup.message?.Text = "Something is said here.";
        popup.SetOpenCloseCallbacks(static () => Log.Info("Modal on Open"), static () => Log.Info("Modal on Close"));
        popup.SetOnAccept(static () =>
            Ask("From Resources", "Item dinamicaly instantiated from resources", "OK", "Buuu", CloseAll, CloseAll));
        Push(popup);
    }

    private static void GetCountry() => Ask("Pais", StoreContryDetection.GetISOStoreCountry(), "No", "Yes", Pop, Pop);

    /// <summary>
    /// The negative answer comes first in both pairs: no before yes, and cancelled before accepted.
    /// A swapped pair still compiles, because the types are the same.
    /// </summary>
    private static void Ask(string title, string text, string no, string yes, Action cancelled, Action accepted)
    {
        if (Open<ConfirmationPopup>("ConfirmationPopup") is not { } popup) return;
        popup.title?.Text = title;
        popup.message?.Text = text;
        popup.cancelTitle?.Text = no;
        popup.acceptTitle?.Text = yes;
        popup.SetOnCancel(cancelled);
        popup.SetOnAccept(accepted);
        Push(popup);
    }

    /// <summary>
    /// Returns null without a popup service, so each caller must check the result before it fills
    /// in the popup.
    /// </summary>
    private static T? Open<T>(string name) where T : NavigationItem => Zelt.PopUp?.GetPopup<T>(name);

    private static void Push(NavigationItem popup) => Zelt.PopUp?.PushNavigationItem(popup);

    private static void Pop() => Zelt.PopUp?.PopNavigationItem();

    private static void CloseAll() => Zelt.PopUp?.CloseAll();

    private void OnAdAvailable(bool isThere) =>
        (videoAdButton.Interactable, videoAdTitle.Text) = (isThere, $"Reward Avaible : {isThere}");

    /// <summary>
    /// Passes on the number of the other tune and keeps the new one. If One is played first, it
    /// passes 0. Two then passes the number that One returned, and the next One passes that of Two.
    /// </summary>
    private void PlayAdaptiveSoundOne() => _adaptiveOne = Zelt.AudioManager?.PlayAdaptiveSound("Adaptive01", _adaptiveTwo) ?? 0;

    private void PlayAdaptiveTwo() => _adaptiveTwo = Zelt.AudioManager?.PlayAdaptiveSound("Adaptive02", _adaptiveOne) ?? 0;

    private void TestSpawnParticles() =>
        Particles.SpawnBunch(10, Owner.Transform.WorldPosition, targetSprite, eParticleTarget.coins, 0.05f);
}
