namespace Fernhallow;

/// <summary>Crop on the ground that gives coins when the player taps it.</summary>
public sealed class BackgroundCropBehavior : Component, ITapped
{
    private const int MAX_EVENTS_PER_SESSION = 12;
    private const float SecondsOfReward = 2;

    private static readonly string[] _drawings = ["crop-carrot", "crop-berry", "crop-mushroom", "crop-flower", "crop-pumpkin"];

    private static int _SpawnedEventCount;
    private static int _ClickedEventCount;

    private static readonly ResetAtRestart _reset = new(static () => _SpawnedEventCount = _ClickedEventCount = 0);

    private bool _isCollected;

    /// <summary>Raised when the player picks a crop. The daily task counts these events.</summary>
    public static event Action? OnCropCollected;

    /// <summary>Raised when the coins have landed and the place is free for a new crop.</summary>
    public event Action? OnCropDespawn;

    public required TapArea collider { get; init; }

    /// <summary>Parent of the crop's sprites.</summary>
    public required SceneObject Plant { get; init; }
    public FeedbackPlayer? _SpawnFeedback { get; init; }
    public FeedbackPlayer? _TapFeedback { get; init; }
    public int _CoinsToGive { get; private set; } = 1;

    public void Spawn(int coinsTGive)
    {
        _CoinsToGive = coinsTGive;
        _isCollected = false;
        foreach (var old in Plant.Children.ToArray()) old.Destroy();
        DrawnGroups.AddSprites(Plant, Dice.Pick(_drawings), Lights.Lamps); // the crop is lit like a lamp, so that it stays visible at dusk
        Plant.Children.Add(Crops.Glint()); // the glint distinguishes crops from mushrooms and flowers that are only decoration
        Tweens.Kill(Plant.Transform);
        Plant.Transform.Scale = Vector2.Zero;
        Plant.Transform.ScaleTo(1, 0.45f).With(Ease.OutBack);
        collider.Enabled = true;
        _SpawnFeedback?.Play();
        if (_SpawnedEventCount++ < MAX_EVENTS_PER_SESSION) ZVAnalyticsAdapter.SendEvent("BackgroundCropSpawned");
    }

    public void OnTapped(Pointer pointer)
    {
        OnTap();
        // While the player is placing a building, a tap on a crop also moves the building there.
        if (GameStates.Is(GameState.Placing)) Scenes.The<Grid_InputHandler>()?.OnSelected(pointer.Position);
    }

    public void OnTap()
    {
        if (_isCollected || !GameStates.Allows(PlayerAction.PickCrop)) return;
        _isCollected = true;
        collider.Enabled = false;
        Tweens.Kill(Plant.Transform);
        Plant.Transform.ScaleTo(0, 0.25f).With(Ease.InBack);
        _TapFeedback?.Play();
        OnCropCollected.Raise();
        if (GameStates.Current == GameState.Free) PassingHint.ShowOnceNext("KnowsFinds", "Hint_Finds");
        Run(GiveRewards());
        if (_ClickedEventCount++ < MAX_EVENTS_PER_SESSION) ZVAnalyticsAdapter.SendEvent("BackgroundCropClicked");
    }

    private IEnumerator<Wait> GiveRewards()
    {
        Rewards.Give(Reward.Coins(_CoinsToGive), from: Owner);
        yield return Wait.Seconds(SecondsOfReward);
        OnCropDespawn.Raise();
    }
}
