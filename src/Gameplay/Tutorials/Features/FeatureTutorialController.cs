namespace Fernhallow;

/// <summary>Tutorial about a building. It starts when the building has been built. Only one such tutorial runs at a time.</summary>
/// <param name="building">Id of the building.</param>
/// <param name="finished">Name of the saved variable in the collection "Tutorial" that is set at the end.</param>
public abstract class FeatureTutorialController(string building, string finished, params TutorialKeys[] steps) : Component
{
    private Subscription? _buildings;
    private Subscription? _others;

    /// <summary>Raised when a tutorial about any building has ended, so that the next one can start.</summary>
    private static event Action? AnyFinished;

    public event Action? OnStartedTutorialEvent;
    public event Action<bool>? OnTutorialFinishedEvent;

    /// <summary>Name of the saved variable that is set at the end of the tutorial.</summary>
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
        // The tutorial begins when its first step really starts. While another tutorial is running, the step is only queued.
        foreach (var step in steps) Listen(TutorialManager.Blocks[step], b => b.onTrigger += Begin, b => b.onTrigger -= Begin);
        Check();
    }

    protected void Complete()
    {
        IsFinished = true;
        IsActive = false;
        Run(RaiseFinishedLater());
    }

    /// <summary>Raises <see cref="AnyFinished"/> in the next frame, because the last step may not have ended yet.</summary>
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
