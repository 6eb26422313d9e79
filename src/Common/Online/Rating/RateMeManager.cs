namespace Fernhallow;

/// <summary>
/// Asks the player to rate the game. The first question comes after some hours, and later ones after more hours and several launches. The
/// time is checked when the village is loaded, and whenever the player returns to the game's window.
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

    /// <summary>Hours from the first launch to the first question.</summary>
    public int ShowFirstPromptAfterHours { get; set; } = 2;

    /// <summary>Hours until the next question, after the player has answered "later".</summary>
    public int SuccessivePromptAfterHours { get; set; } = 6;

    /// <summary>
    /// Number of launches after which the question can appear again. The game must have been launched more often than this. The first
    /// question doesn't depend on it.
    /// </summary>
    public int SuccessivePromptAfterLaunches { get; set; } = 5;

    /// <summary>Whether the question appears only when other code calls for it.</summary>
    public bool HasCustomProjectBehaviour { get; set; }

    public string rateMePopupName { get; set; } = "RateUsPopup";

    /// <summary>Seconds from loading the village to the question. The village needs this time for messages of its own.</summary>
    public float SecondsBeforePrompt { get; set; }

    /// <summary>Whether the question may appear now. False while another text is on the screen, for example.</summary>
    public Func<bool> CanPrompt { get; init; } = static () => true;

    /// <summary>Address of the web page where players rate the game. If it isn't real, the question never appears.</summary>
    public string StorePage { get; set; } = KeysFile.RateURL_Android;

    public RateMeUI? RateMeUI { get; private set; }

    public void AskForReview()
    {
        if (CanAskForReview()) ShowDialog();
    }

    public void AskForReviewNow() => ShowDialog();

    public void AskForNextReview()
    {
        if (Preferences.GetInt(DontShow) != 1) ShowDialog();
    }

    /// <summary>Whether it is time to ask the player. If the result is true, the question counts as asked.</summary>
    public bool CanAskForReview()
    {
        // A player who has rated an earlier version is asked again for the new one.
        if (Preferences.Has(LastVersionRated) && !AreCurrentAndPreviousMayorVersionEquals()) Preferences.Set(DontShow, 0);
        if (Preferences.GetInt(DontShow) == 1) return false;
        var now = Time.Device.GetUtcNow().UtcDateTime;
        InitializeCounters();
        if (!NumberText.TryReadDate(Preferences.GetText(LastPromptShown), out var last))
        {
            SavePromptTime(now); // an unreadable date would prevent the question for ever
            return false;
        }
        // If the clock was set back, the saved time is in the future, and the question comes later.
        if ((now - last).TotalHours < Preferences.GetInt(ShowPromptAfter)) return false;
        if (!IsFirstTimeLaunch() && GetAppUsageCount() <= SuccessivePromptAfterLaunches) return false;
        if (!ExternalLinks.IsReal(StorePage)) return false;
        Preferences.Set(FirstTimeLaunch, 0);
        Preferences.Set(AppUsageCount, 0);
        SavePromptTime(now);
        return true;
    }

    /// <summary>Returns the number of launches since the last question.</summary>
    public int GetAppUsageCount() => Preferences.GetInt(AppUsageCount);

    public void RecordAppLaunch() => Preferences.Set(AppUsageCount, GetAppUsageCount() + 1);

    /// <summary>Whether the first question hasn't been asked yet. This can be true for many launches.</summary>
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
        Preferences.Delete(LastVersionRated); // otherwise the question would come back with the next version
        Zelt.PopUp?.PopNavigationItem();
    }

    /// <summary>Whether the player has rated the current version. Only the first two parts of the version number are compared.</summary>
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

    /// <summary>Replaces the callback of a button. The popup is used several times, and an old callback would be called again.</summary>
    private static void SetHandler(Button button, Action answer)
    {
        button.ClearListeners();
        button.Clicked += answer;
    }
}
