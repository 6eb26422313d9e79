namespace Fernhallow;

/// <summary>Controls a neighbour during the main tutorial: points at it, locks it, and sends it to work.</summary>
public sealed class CharacterTutorialRequest : Component
{
    /// <summary>Building to which the neighbour is sent. Null selects a random one.</summary>
    public BuildingData? _TutorialBuildingForRequest { get; init; }

    public CharacterRequest CharacterRequest => field ??= Require<CharacterRequest>();

    /// <summary>Invisible button over the neighbour. A tap sends the neighbour to work.</summary>
    public Button RequestButton { get; } = new();

    private SceneObject? tutorialHand;

    public void EnableCollider(bool enable)
    {
        if (CharacterRequest._CharacterCollider is { } area && area.Enabled != enable) area.Enabled = enable;
    }

    public void EnableRequestIcon(bool isRequestActive) => CharacterRequest.EnableRequestIcon(isRequestActive);

    public void StartTutorialRequest()
    {
        CharacterRequest.StartRequestInTutorial(_TutorialBuildingForRequest);
        EnableHandTutorial(false);
    }

    /// <summary>Shows or hides the hand that points at the neighbour.</summary>
    public void EnableHandTutorial(bool enable)
    {
        if (enable) tutorialHand ??= CreateHand();
        tutorialHand?.Active = enable;
    }

    public void MoveToPosition(Vector2 position) => Owner.Transform.WorldPosition = position;

    public void PlayIdleAnimation() => CharacterRequest.AnimatorController?.PlayIdleAnimation(true);

    public void EnableRequestButton(bool enable) => RequestButton.Interactable = enable;

    protected override void OnStarted()
    {
        if (!GameStates.Is(GameState.MainTutorial)) return;
        Listen(FernhallowTutorialController.Instance, l => l.OnTutorialFinishedEvent += EnableRequestButton,
            l => l.OnTutorialFinishedEvent -= EnableRequestButton);
    }

    private SceneObject CreateHand()
    {
        var hand = PointingHand.At(RectLayout.Center(90, 90), isLowPriority: true);
        var canvas = new SceneObject("Hand")
        {
            Rect = RectLayout.Center(10, 10, 0.22f, 0.2f),
            Components = { new Canvas { Mode = CanvasMode.World, SortingLayer = SceneryLayers.UI } },
            Children = { Ui.Container("Request", RectLayout.Center(120, 120)).With(new Image { Tint = Color.Clear }, RequestButton), hand },
        };
        canvas.Transform.Scale = new Vector2(1 / BuildingIcons.PixelsPerUnit);
        hand.Active = true;
        RequestButton.Clicked += StartTutorialRequest;
        Owner.Children.Add(canvas);
        return canvas;
    }
}
