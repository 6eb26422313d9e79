namespace Fernhallow;

/// <summary>Controls the great tree during the main tutorial: it sleeps until the player taps it, and a hand points at it.</summary>
public sealed class VadoTutorialController : Component, ITapped
{
    public event Action<VadoTutorialController>? OnSelected;
    public event Action<VadoTutorialController>? OnFinishedClean;

    public required VadoTreeBuilding VadoTreeBuilding { get; init; }
    public required Animator vadoAnimator { get; init; }
    public required VadoTreeParticles buildingAnimation { get; init; }

    /// <summary>
    /// Tap area of the great tree during the tutorial. It is enabled only while <see cref="colliderBuilding"/> is disabled.
    /// </summary>
    public required TapArea colliderTutorial { get; init; }

    /// <summary>Tap area of the great tree after the tutorial.</summary>
    public required TapArea colliderBuilding { get; init; }
    public required SceneObject _TutorialHand { get; init; }

    public bool IsShowingHand => _TutorialHand.Active;

    /// <summary>Creates a child of the tree for this component, because the tree's own object already handles taps.</summary>
    internal static SceneObject Compose(VadoTreeBuilding tree, Animator animator, VadoTreeParticles sparks, TapArea usual)
    {
        var hand = PointingHand.At(RectLayout.Center(90, 90, -10, 10));
        var crown = new SceneObject("Hand over the tree")
        {
            Rect = RectLayout.Center(10, 10, 0.45f, 0.75f),
            Components = { new Canvas { Mode = CanvasMode.World, SortingLayer = SceneryLayers.UI } },
            Children = { hand },
        };
        crown.Transform.Scale = new Vector2(1 / BuildingIcons.PixelsPerUnit);
        var area = new TapArea { Rect = new RectF(new Vector2(-1, -0.3f), new Vector2(1, 2.2f)), Enabled = false };
        return new SceneObject("Good morning")
        {
            Components =
            {
                area, new VadoTutorialController
                {
                    VadoTreeBuilding = tree, vadoAnimator = animator, buildingAnimation = sparks, colliderTutorial = area,
                    colliderBuilding = usual, _TutorialHand = hand,
                },
            },
            Children = { crown },
        };
    }

    public void ShowSelectHand(bool showEnabled) => _TutorialHand.Active = showEnabled;

    public void OnTapped(Pointer pointer) => HandleSelectByFinger();

    public void HandleSelectByFinger()
    {
        if (TutorialManager.Triggered(TutorialKeys.CleanVado) && IsShowingHand
            && GameStates.Allows(PlayerAction.TapWorld)) OnSelected.Raise(this);
    }

    public void EnableColliderTutorial(bool isEnabled) => (colliderTutorial.Enabled, colliderBuilding.Enabled) = (isEnabled, !isEnabled);

    /// <summary>
    /// Shows the tree awake but without a reward. This is the state after the player has woken the tree, until the tutorial gives the first
    /// reward.
    /// </summary>
    public void CheckTutorialState()
    {
        if (TutorialManager.Finished(TutorialKeys.CleanVado) && !TutorialManager.Triggered(TutorialKeys.ClaimTreeAcorns))
            VadoTreeBuilding.SetState(VadoTreeStates.Clean);
    }

    public void PlayFeedbackBuilding()
    {
        buildingAnimation.StartParticles();
        vadoAnimator.SetBool("DoCleanTree", true);
    }

    public void OnFinishedBuildingFeedback() => OnFinishedClean.Raise(this);

    public void OnTutorialFished(bool hasFinished) => EnableColliderTutorial(false);

    protected override void OnStarted()
    {
        var tutorials = FernhallowTutorialController.Instance;
        if (!GameStates.Is(GameState.MainTutorial))
        {
            EnableColliderTutorial(false);
            return;
        }
        CheckTutorialState();
        ShowSelectHand(false);
        buildingAnimation.OnFinishedAnimation += OnFinishedBuildingFeedback;
        tutorials.Finished.Subscribe(this, () => OnTutorialFished(true));
    }
}
