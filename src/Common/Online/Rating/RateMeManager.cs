namespace Fernhallow;

/// <summary>
/// Asks the player now and then to rate the game: for the first time after some hours, later after more hours and some launches.
/// It looks when the village begins and whenever the window comes back.
/// </summary>
public sealed class RateMeManager : Component
{
    private const string LastPromptShown = "RateManager_PromptLastShown";
    private const string AppUsageCount = "RateManager_AppUsageCount";
    private const string ShowPromptAfter = "RateManager_ShowPrompAfter";
    private const string FirstTimeLaunch = "RateManager_IsFirstTimeLaunch";
    private const string DontShow = "RateManager_DontShow";
    private const string LastVersionRated = "RateManager_VersionLastRated";

    private Routine? _asking;

    /// <summary>Hours from the first look to the first question.</summary>
    public int ShowFirstPromptAfterHours { get; set; } = 2;

    /// <summary>Hours after "later".</summary>
    public int SuccessivePromptAfterHours { get; set; } = 6;

    /// <summary>Launches that have to be exceeded from the second question on.</summary>
    public int SuccessivePromptAfterLaunches { get; set; } = 5;

    /// <summary>Asks only when it is told to.</summary>
    public bool HasCustomProjectBehaviour { get; set; }

    public string rateMePopupName { get; set; } = "RateUsPopup";

    /// <summary>Seconds of a visit before it asks by itself: the village has its own words for a beginning.</summary>
    public float SecondsBeforePrompt { get; set; }

    /// <summary>Asked in a calm moment: there may still be something to read.</summary>
    public Func<bool> CanPrompt { get; init; } = static () => true;

    /// <summary>Web address where the game is rated. Without one nobody is asked.</summary>
    public string StorePage { get; set; } = KeysFile.RateURL_Android;

    public RateMeUI? RateMeUI { get; private set; }

    /// <summary>Addresses that end like this lead nowhere: they keep a real one's place.</summary>
    private bool HasStorePage => Uri.TryCreate(StorePage, UriKind.Absolute, out var page)
        && !page.Host.EndsWith(".example", StringComparison.OrdinalIgnoreCase);

    public void AskForReview()
    {
        if (CanAskForReview()) ShowDialog();
    }

    public void AskForReviewNow() => ShowDialog();

    public void AskForNextReview()
    {
        if (Preferences.GetInt(DontShow) != 1) ShowDialog();
    }

    /// <summary>Whether it is time. A yes counts as asked.</summary>
    public bool CanAskForReview()
    {
        // Whoever rated an earlier version may like to rate this one, too.
        if (Preferences.Has(LastVersionRated) && !AreCurrentAndPreviousMayorVersionEquals()) Preferences.Set(DontShow, 0);
        if (Preferences.GetInt(DontShow) == 1) return false;
        var now = Time.Device.GetUtcNow().UtcDateTime;
        InitializeCounters();
        if (!NumberText.TryReadDate(Preferences.GetText(LastPromptShown), out var last))
        {
            SavePromptTime(now); // what can't be read must not keep it silent for ever
            return false;
        }
        // The stored time has no fractions of a second. After a clock was set back, it has to catch up first.
        if ((now - last).TotalHours < Preferences.GetInt(ShowPromptAfter)) return false;
        if (!IsFirstTimeLaunch() && GetAppUsageCount() <= SuccessivePromptAfterLaunches) return false;
        if (!HasStorePage) return false;
        Preferences.Set(FirstTimeLaunch, 0);
        Preferences.Set(AppUsageCount, 0);
        SavePromptTime(now);
        return true;
    }

    /// <summary>Launches since the last question.</summary>
    public int GetAppUsageCount() => Preferences.GetInt(AppUsageCount);

    public void RecordAppLaunch() => Preferences.Set(AppUsageCount, GetAppUsageCount() + 1);

    /// <summary>True until the first question, over however many launches.</summary>
    public bool IsFirstTimeLaunch() => Preferences.GetInt(FirstTimeLaunch) == 1;

    public void MarkIfLaunchIsFirstTime() =>
        Preferences.Set(FirstTimeLaunch, Preferences.GetInt(ShowPromptAfter, -1) == -1 || IsFirstTimeLaunch() ? 1 : 0);

    public void ShowDialog()
    {
        if (Zelt.PopUp is not { } popups || popups.GetPopup<RateMeUI>(rateMePopupName) is not { } popup) return;
        RateMeUI = popup;
        SetHandler(popup.RemindMeLaterButton, OnRemindMeLaterButtonPress);
        SetHandler(popup.RateItButton, OnRateItButtonPress);
        SetHandler(popup.DontShowAgainButton, DontShowAgainButtonPress);
        if (popup.LeaveFeedback is { } feedback) SetHandler(feedback, OnRateItButtonPress);
        popup.SetonClose(popups.PopNavigationItem);
        popups.PushNavigationItem(popup);
    }

    public void OnRemindMeLaterButtonPress()
    {
        Preferences.Set(ShowPromptAfter, SuccessivePromptAfterHours);
        Zelt.PopUp?.PopNavigationItem();
    }

    public void OnRateItButtonPress()
    {
        Preferences.Set(LastVersionRated, App.Version);
        Zelt.PopUp?.PopNavigationItem();
        ExternalLinks.Open(StorePage, StorePage);
    }

    public void DontShowAgainButtonPress()
    {
        Preferences.Set(DontShow, 1);
        Preferences.Delete(LastVersionRated); // or an earlier answer would take this one back
        Zelt.PopUp?.PopNavigationItem();
    }

    /// <summary>Whether the player has rated this version; its last parts don't count.</summary>
    public bool AreCurrentAndPreviousMayorVersionEquals() =>
        MajorAndMinor(Preferences.GetText(LastVersionRated)) == MajorAndMinor(App.Version);

    protected override void OnCreated()
    {
        MarkIfLaunchIsFirstTime();
        if (!Loop.IsRestart) RecordAppLaunch();
    }

    protected override void OnStarted() => PromptWhenFree();

    protected override void OnPause(bool paused)
    {
        if (!paused) PromptWhenFree();
    }

    private void PromptWhenFree()
    {
        _asking?.Stop();
        if (HasCustomProjectBehaviour) return;
        InitializeCounters();
        _asking = Run(Ask());

        IEnumerator<Wait> Ask()
        {
            if (SecondsBeforePrompt > 0) yield return Wait.Seconds(SecondsBeforePrompt);
            yield return Wait.Until(() => GameStates.CanInterrupt && CanPrompt());
            AskForReview();
        }
    }

    private void InitializeCounters()
    {
        if (Preferences.GetInt(ShowPromptAfter, -1) != -1) return;
        Preferences.Set(ShowPromptAfter, ShowFirstPromptAfterHours);
        SavePromptTime(Time.Device.GetUtcNow().UtcDateTime);
    }

    private static string MajorAndMinor(string version) => string.Join('.', version.Split('.').Take(2));

    private static void SavePromptTime(DateTime now) => Preferences.Set(LastPromptShown, NumberText.ShortOf(now));

    /// <summary>A popup that is used again must not answer twice.</summary>
    private static void SetHandler(Button button, Action answer)
    {
        button.ClearListeners();
        button.Clicked += answer;
    }
}
