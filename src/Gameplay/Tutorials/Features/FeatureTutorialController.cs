namespace Fernhallow;

/// <summary>Waits until a building stands, and then lets the steps that explain it begin. One building is explained at a time.</summary>
/// <param name="building">Its id.</param>
/// <param name="finished">The saved flag, a variable of the collection "Tutorial".</param>
public abstract class FeatureTutorialController(string building, string finished, params TutorialKeys[] steps) : Component
{
    private Subscription? _buildings;
    private Subscription? _others;

    /// <summary>The next building can be explained.</summary>
    private static event Action? AnyFinished;

    public event Action? OnStartedTutorialEvent;
    public event Action<bool>? OnTutorialFinishedEvent;

    /// <summary>What the save notes at its end.</summary>
    internal string SavedFlag => finished;

    protected bool IsActive { get; private set; }

    protected bool IsFinished
    {
        get => SaveManager.GetPersistentVariable("Tutorial", SavedFlag, false);
        private set => SaveManager.SetPersistentVariable("Tutorial", SavedFlag, value);
    }

    private static bool IsAnotherActive => Scenes.FindAll<FeatureTutorialController>().Any(static c => c.IsActive);

    public virtual void CompleteTutorial()
    {
        Complete();
        OnTutorialFinishedEvent.Raise(true);
    }

    public void OnAddedPlacedBuilding(BuildingObject placedObject, PlacingType placingType)
    {
        if (placedObject.MySaveData?.DataId == building) Check();
    }

    protected override void OnStarted()
    {
        if (IsFinished || MainSceneController.Instance is not { } town) return;
        _buildings = Listen(town, t => t.OnAddedPlacedBuilding += OnAddedPlacedBuilding,
            t => t.OnAddedPlacedBuilding -= OnAddedPlacedBuilding);
        _others = Listen(() => AnyFinished += Check, () => AnyFinished -= Check);
        // A step that had to wait for another tutorial begins by itself.
        foreach (var step in steps) Listen(TutorialManager.Blocks[step], b => b.onTrigger += Begin, b => b.onTrigger -= Begin);
        Check();
    }

    protected void Complete()
    {
        IsFinished = true;
        IsActive = false;
        Run(RaiseFinishedLater());
    }

    /// <summary>A little later: the last step may still be about to end.</summary>
    private static IEnumerator<Wait> RaiseFinishedLater()
    {
        yield return Wait.Frame;
        AnyFinished.Raise();
    }

    private void Check()
    {
        if (IsFinished || IsActive)
        {
            _buildings?.Dispose();
            _others?.Dispose();
        }
        else if (MainSceneController.Instance!.GetPlacedBuildingsCountById(building) > 0 && !IsAnotherActive) Trigger();
    }

    private void Trigger()
    {
        var begun = "";
        foreach (var step in steps)
        {
            if (TutorialManager.Trigger(step)) begun = step.ToString();
        }
        if (begun.Length > 0) Log.Info($"{GetType().Name} begins with {begun}");
    }

    private void Begin()
    {
        if (IsActive || IsFinished) return;
        IsActive = true;
        OnStartedTutorialEvent.Raise();
    }
}
