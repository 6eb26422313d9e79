namespace Fernhallow;

/// <summary>Leads through the first play, and tells everybody else whether a tutorial is running.</summary>
public sealed class FernhallowTutorialController : Component
{
    private Subscription? _profile;

    public static FernhallowTutorialController Instance => Scenes.The<FernhallowTutorialController>()!;

    /// <summary>Comes also when the daily-task and the resource-upgrade tutorial end.</summary>
    public event Action<bool>? OnTutorialFinishedEvent;

    /// <summary>The main tutorial is over.</summary>
    public ReadyEvent Finished => field ??= new ReadyEvent(() => _mainTutorialHasFinished);

    public bool _mainTutorialHasFinished { get => FirstPlay.IsFinished; set => FirstPlay.IsFinished = value; }

    public bool MainTutorialHasFinished => _mainTutorialHasFinished;

    public bool IsAnyTutorialActive => GameStates.Is(GameState.MainTutorial | GameState.FeatureTutorial);

    public void TriggerSteps()
    {
        var begun = "";
        foreach (var key in FirstPlay.Steps)
        {
            if (key == TutorialKeys.RestRewardDialogue) continue; // begins only when the first neighbour has rested
            if (TutorialManager.Trigger(key)) begun = key.ToString();
        }
        Log.Info("<color=yellow>Tutorial step => " + begun + " </color>");
    }

    public void OnFinishFirstPlayerProfile()
    {
        _profile?.Dispose();
        TriggerSteps();
    }

    public void OnTutorialFinished()
    {
        Log.Info("<color=yellow>OnTutorialFinished</color>");
        _mainTutorialHasFinished = true;
        Finished.Raise();
        OnTutorialFinishedEvent.Raise(true);
    }

    protected override void OnCreated()
    {
        GameStates.EnterWhile(GameState.MainTutorial, this, () => !_mainTutorialHasFinished);
        GameStates.EnterWhile(GameState.FeatureTutorial, this, static () =>
            FeatureTutorials.HasBuildingTutorial || FeatureTutorials.IsClothingTutorialActive
                || FeatureTutorials.IsDailyTasksTutorialActive);
        GameStates.EnterWhile(GameState.TutorialPending, this, () => _mainTutorialHasFinished && TutorialManager.AnyTriggered());
    }

    protected override void OnEnabled() => Keys.AddBackHandler(MenuController.BackKeyPriority + 1, OnBack);

    protected override void OnDisabled() => Keys.RemoveBackHandler(OnBack);

    protected override void OnStarted()
    {
        if (AvatarManager.Instance.HasFinishedFirstPlayerProfile)
        {
            if (!_mainTutorialHasFinished) TriggerSteps();
            return;
        }
        _profile = Listen(() => AvatarManager.OnFinishFirstPlayerProfile += OnFinishFirstPlayerProfile,
            () => AvatarManager.OnFinishFirstPlayerProfile -= OnFinishFirstPlayerProfile);
        if (MenuController.Instance.menuWindows.Find(static w => w.ID == WindowIDs.CHAR_CUSTOMIZATION_WINDOW_ID) is { } mirror)
            MenuController.Instance.ShowWindow(mirror, hideOtherWindows: false);
        else AvatarManager.Instance.ReadyFirstCustomization(); // a newcomer by chance
    }

    /// <summary>Takes the back key from the windows during a lesson. But that may begin behind a window that is open already: what has its
    /// cross can be closed by it.</summary>
    private static bool OnBack()
    {
        if (!MenuController.Instance.IsAnyTutorialActive()) return false;
        MenuController.Instance.MenuSystem.CurrentWindow?.Owner.GetBelow<Button>()
            .FirstOrDefault(static b => b.Owner.Name == "Close" && b.Owner.ActiveInScene)?.Click();
        return true;
    }
}
