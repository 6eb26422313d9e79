namespace Fernhallow;

/// <summary>Something that grows on the ground and pays some coins to whoever taps it.</summary>
public sealed class BackgroundCropBehavior : Component, ITapped
{
    private const int MAX_EVENTS_PER_SESSION = 12;
    private const float SecondsOfReward = 2;

    private static readonly string[] _drawings = ["crop-carrot", "crop-berry", "crop-mushroom", "crop-flower", "crop-pumpkin"];

    private static int _SpawnedEventCount;
    private static int _ClickedEventCount;

    private static readonly ResetAtRestart _reset = new(static () => _SpawnedEventCount = _ClickedEventCount = 0);

    private bool _isCollected;

    /// <summary>The daily task counts it.</summary>
    public static event Action? OnCropCollected;

    /// <summary>The coins have landed; its place is free again.</summary>
    public event Action? OnCropDespawn;

    public required TapArea collider { get; init; }

    /// <summary>Holds the drawing.</summary>
    public required SceneObject Plant { get; init; }
    public FeedbackPlayer? _SpawnFeedback { get; init; }
    public FeedbackPlayer? _TapFeedback { get; init; }
    public int _CoinsToGive { get; private set; } = 1;

    public void Spawn(int coinsTGive)
    {
        _CoinsToGive = coinsTGive;
        _isCollected = false;
        foreach (var old in Plant.Children.ToArray()) old.Destroy();
        DrawnGroups.AddSprites(Plant, Dice.Pick(_drawings), Lights.Lamps); // to be seen in the dusk, too
        Plant.Children.Add(Crops.Glint()); // mushrooms and flowers that only stand there don't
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
        // Who holds a building means the place on which the crop stands, too.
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
