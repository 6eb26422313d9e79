/*
 * Keeps a button hidden or disabled until its tutorial step is finished. OnStarted runs
 * Initialize, which chooses by tutorialType what to listen to and in most cases applies the
 * current state through PrepareButton. Later an event from a tutorial or from the placing of a
 * building shows and enables the button. IsClosed is computed anew on each read and doesn't touch
 * the button.
 */
namespace Fernhallow;

/// <summary>Tutorial that enables a button.</summary>
public enum TutorialType
{
    Fernhallow,
    Clothing,
    DailyTasks,
    ResourceUpgrade,
}

public enum ButtonTutorialState
{
    /// <summary>The button is hidden until its tutorial step is finished.</summary>
    SetActive,
    /// <summary>The button is visible but disabled until its tutorial step is finished.</summary>
    Interactable,
}

/// <summary>Hides or disables a button until the tutorial has reached it.</summary>
public sealed class UITutorialButton : Component
{
    /// <summary>
    /// Kept beside its init-only property, because SetTutorialStep replaces the key later.
    /// </summary>
    private TutorialKeys _NeededTutorialKey;
    /// <summary>
    /// Set only for Clothing and ResourceUpgrade, and null for the other types.
    /// </summary>
    private Subscription? _tutorial;

    public event Action? OnActivateButton;

    public TutorialType tutorialType { get; set; }
    public TutorialKeys NeededTutorialKey { get => _NeededTutorialKey; init => _NeededTutorialKey = value; }

    /// <summary>Object that is shown or hidden. The default is the object of this component.</summary>
    public SceneObject _Visual { get => field ?? Owner; set; } = null!;

    public Control button { get => field ??= Owner.Part<Control>(); set; } = null!;
    public ButtonTutorialState buttonTutorialState { get; set; }
    public BuildingData? _dailyTasksBuildingData { get; set; }

    /// <summary>
    /// Whether the tutorial step that enables the button is not finished yet. Other code must check this value before it enables the
    /// button.
    /// </summary>
    public bool IsClosed => _NeededTutorialKey != TutorialKeys.None && !IsTutorialOver && !TutorialManager.Finished(_NeededTutorialKey);

    /// <summary>
    /// DailyTasks falls to the default, so IsClosed then depends on the step alone. Clothing counts
    /// as over whenever its tutorial is not active.
    /// </summary>
    private bool IsTutorialOver => tutorialType switch
    {
        TutorialType.Fernhallow => !GameStates.Is(GameState.MainTutorial),
        TutorialType.Clothing => !FeatureTutorials.IsClothingTutorialActive,
        TutorialType.ResourceUpgrade => FeatureTutorials.IsResourceUpgradeTutorialFinished,
        _ => false,
    };

    public void Initialize()
    {
        switch (tutorialType)
        {
            case TutorialType.Fernhallow:
                // Outside the main tutorial the button keeps the state that it already has.
                if (!GameStates.Is(GameState.MainTutorial)) break;
                FernhallowTutorialController.Instance.Finished.Subscribe(this, Unlock);
                PrepareButton();
                break;
            case TutorialType.Clothing:
                _tutorial = Listen(ClothingTutorialController.Instance, c => c.OnTutorialFinishedEvent += OnTutorialFished,
                    c => c.OnTutorialFinishedEvent -= OnTutorialFished);
                // A button of the kind Interactable is left alone while the clothing tutorial is
                // inactive, but one of the kind SetActive is still hidden if its step is
                // unfinished.
                if (buttonTutorialState == ButtonTutorialState.SetActive || FeatureTutorials.IsClothingTutorialActive) PrepareButton();
                break;
            case TutorialType.DailyTasks:
                FindSpecialBuilding();
                Listen(MainSceneController.Instance, s => s.OnAddedPlacedBuilding += OnAddedPlacedBuilding,
                    s => s.OnAddedPlacedBuilding -= OnAddedPlacedBuilding);
                break;
            // Once this tutorial is finished no case matches, so the button stays as it is.
            case TutorialType.ResourceUpgrade when !FeatureTutorials.IsResourceUpgradeTutorialFinished:
                _tutorial = Listen(ResourceUpgradeTutorialController.Instance, c => c.OnTutorialFinishedEvent += OnTutorialFished,
                    c => c.OnTutorialFinishedEvent -= OnTutorialFished);
                PrepareButton();
                break;
        }
    }

    public void PrepareButton()
    {
        if (_NeededTutorialKey == TutorialKeys.None) return; // the button doesn't depend on a tutorial step
        var finished = TutorialManager.Finished(_NeededTutorialKey);
        // Only one of the two properties changes here. An unfinished step with SetActive hides the
        // button but leaves its interactability as it was.
        if (buttonTutorialState == ButtonTutorialState.Interactable) Interactable(finished);
        else ActivateButton(finished);
    }

    public void CheckTutorialStep() => PrepareButton();

    /// <summary>
    /// Takes effect at once. With the key None, the button keeps its last state, so a hidden one
    /// stays hidden.
    /// </summary>
    public void SetTutorialStep(TutorialKeys tutorialKey, ButtonTutorialState buttonState)
    {
        (_NeededTutorialKey, buttonTutorialState) = (tutorialKey, buttonState);
        PrepareButton();
    }

    public void ActivateButton(bool isActive)
    {
        _Visual.Active = isActive;
        // Raised on each call with true, even if the button was visible already.
        if (isActive) OnActivateButton.Raise();
    }

    public void Interactable(bool isInteractable) => button.Interactable = isInteractable;

    /// <summary>
    /// Sets both properties, so it opens the button whichever ButtonTutorialState had locked it.
    /// </summary>
    public void OnTutorialFished(bool hasFinished)
    {
        _tutorial?.Dispose();
        ActivateButton(true);
        Interactable(true);
    }

    private void Unlock() => OnTutorialFished(true);

    public void FindSpecialBuilding()
    {
        var id = _dailyTasksBuildingData?.ID ?? "";
        // A missing controller gives null, which counts as "not placed" and hides the button.
        if (MainSceneController.Instance?.GetPlacedBuildingById(id, out _) != true)
        {
            _Visual.Active = false;
            return;
        }
        // PrepareButton must now decide about visibility, since the branch above may have hidden
        // the button earlier.
        buttonTutorialState = ButtonTutorialState.SetActive;
        PrepareButton();
    }

    protected override void OnStarted() => Initialize();

    private void OnAddedPlacedBuilding(BuildingObject placedObject, PlacingType placingType)
    {
        if (placedObject.MySaveData.DataId != _dailyTasksBuildingData?.ID) return;
        buttonTutorialState = ButtonTutorialState.SetActive;
        // Shows the button without asking for the tutorial step, unlike FindSpecialBuilding, which
        // leaves that decision to PrepareButton.
        ActivateButton(true);
        Interactable(true);
    }
}
