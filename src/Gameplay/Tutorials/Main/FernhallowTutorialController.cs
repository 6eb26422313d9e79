namespace Fernhallow;

/// <summary>Controls the main tutorial, and sets the game state while any tutorial is running.</summary>
public sealed class FernhallowTutorialController : Component
{
    private Subscription? _profile;

    public static FernhallowTutorialController Instance => Scenes.The<FernhallowTutorialController>()!;

    /// <summary>
    /// Raised at the end of the main tutorial, and of the tutorials about daily tasks and upgrades. The value is always true.
    /// </summary>
    public event Action<bool>? OnTutorialFinishedEvent;

    /// <summary>Completes when the main tutorial has ended. Later subscribers are called immediately.</summary>
    public ReadyEvent Finished => field ??= new ReadyEvent(() => _mainTutorialHasFinished);

    public bool _mainTutorialHasFinished { get => FirstPlay.IsFinished; set => FirstPlay.IsFinished = value; }

    public bool MainTutorialHasFinished => _mainTutorialHasFinished;

    public bool IsAnyTutorialActive => GameStates.Is(GameState.MainTutorial | GameState.FeatureTutorial);

    public void TriggerSteps()
    {
        var begun = "";
        foreach (var key in FirstPlay.Steps)
        {
            if (key == TutorialKeys.RestRewardDialogue) continue; // this step has to wait until the first neighbour has rested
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
        if (MenuController.Instance.menuWindows.Find(static w => w.ID == WindowIDs.CHAR_CUSTOMIZATION_WINDOW_ID) is { } wardrobe)
            MenuController.Instance.ShowWindow(wardrobe, hideOtherWindows: false);
        else AvatarManager.Instance.ReadyFirstCustomization(); // a scene without a wardrobe uses a random figure
    }

    /// <summary>
    /// Handles the back key instead of <see cref="MenuController"/> during a tutorial. A window with a visible close button can still be
    /// closed: the tutorial may have started while it was open.
    /// </summary>
    private static bool OnBack()
    {
        if (!MenuController.Instance.IsAnyTutorialActive()) return false;
        MenuController.Instance.MenuSystem.CurrentWindow?.Owner.GetBelow<Button>()
            .FirstOrDefault(static b => b.Owner.Name == "Close" && b.Owner.ActiveInScene)?.Click();
        return true;
    }
}
