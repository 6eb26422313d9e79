namespace Fernhallow;

/// <summary>
/// Manages the jar that neighbours fill with coins while the game is closed or the player is away from it. The device's clock tells how
/// long this was.
/// </summary>
public sealed class SafeBoxManager : Component
{
    /// <summary>Seconds between two checks of the clock.</summary>
    private const float CheckInterval = 20;
    /// <summary>If the player was last there more seconds ago than this, the jar fills.</summary>
    private const float MaxCheckGap = 60;

    private SafeBoxBalancePerCharacter _currentSafeboxBalance = SafeBoxData.DefaultBalancePerCharacter;
    private DateTime _CurrentSafeTime = Now;
    private bool _IsInitialized;

    /// <summary>Raised with the number of coins in the jar.</summary>
    public static event Action<int>? OnCoinsCollected;
    public static event Action? OnCoinsClaimed;

    public static SafeBoxManager? Instance => Scenes.The<SafeBoxManager>();

    public SafeBoxData _SafeBoxData { get; init; } = Resources.Load<SafeBoxData>(SafeBoxData.Path)!;

    /// <summary>Number of coins in the jar. The value is saved.</summary>
    public int CoinsToGive
    {
        get => SaveManager.GetPersistentVariable("MainScene", "SafeBoxCoins", 0);
        private set => SaveManager.SetPersistentVariable("MainScene", "SafeBoxCoins", value);
    }

    /// <summary>Whether the player has taken the coins since the last absence.</summary>
    public bool HasClaimedCoins { get; private set; }

    /// <summary>Time at which the jar will be full if the player stays away.</summary>
    public DateTime FullSafeboxTime => _currentSafeboxBalance is { coinsToGivePerPeriod: > 0 } row
        ? _CurrentSafeTime.AddSeconds((long)row.maxCoinsToGive * row.secondsForPeriod / row.coinsToGivePerPeriod) : _CurrentSafeTime;

    private static DateTime Now => Time.Device.GetLocalNow().DateTime;

    private static DateTime SafeTimeData
    {
        get => SaveManager.GetPersistentVariable("MainScene", "SafeBox", DateTime.MinValue);
        set => SaveManager.SetPersistentVariable("MainScene", "SafeBox", value);
    }

    private static FernhallowTutorialController TutorialController => FernhallowTutorialController.Instance;

    public void LoadData() => _CurrentSafeTime = SafeTimeData;

    public void OnClaimCoins()
    {
        (HasClaimedCoins, CoinsToGive) = (true, 0);
        OnCoinsClaimed.Raise();
        Begin();
    }

    /// <summary>
    /// Adds the coins for the time since the game was closed. The number of coins never decreases before the player takes them.
    /// </summary>
    public void GetCoinsWhileAway()
    {
        if (GameStates.Is(GameState.MainTutorial)) return;
        if (_CurrentSafeTime == DateTime.MinValue) Begin();
        var row = _currentSafeboxBalance;
        var seconds = (long)(Now - _CurrentSafeTime).TotalSeconds;
        var coins = row.secondsForPeriod == 0 ? 0 : Math.Min(seconds / row.secondsForPeriod * row.coinsToGivePerPeriod, row.maxCoinsToGive);
        CoinsToGive = (int)Math.Max(CoinsToGive, coins);
        OnCoinsCollected.Raise(CoinsToGive);
    }

    protected override void OnStarted()
    {
        if (CharactersManager.Instance is { } village) village.Loaded.Subscribe(this, () => Init(village));
    }

    protected override void OnPause(bool paused)
    {
        if (!_IsInitialized) return;
        if (paused)
        {
            CollectAfterAbsence();
            HasClaimedCoins = false;
            Begin();
        }
        else
        {
            LoadData();
            GetCoinsWhileAway();
        }
    }

    private void Init(CharactersManager village)
    {
        ChooseRow(null);
        Listen(village, v => v.OnCharacterUnlocked += ChooseRow, v => v.OnCharacterUnlocked -= ChooseRow);
        LoadData();
        GetCoinsWhileAway();
        if (GameStates.Is(GameState.MainTutorial)) TutorialController.Finished.Subscribe(this, Begin);
        _IsInitialized = true;
        Run(WatchClock());
    }

    /// <summary>
    /// Remembers the time at regular intervals while the player is there. A long gap shows an absence. There is no event when the process
    /// is killed or the computer sleeps.
    /// </summary>
    private IEnumerator<Wait> WatchClock()
    {
        while (true)
        {
            CollectAfterAbsence();
            if (!PlayerPresence.IsAway) Begin();
            yield return Wait.RealSeconds(CheckInterval);
        }
    }

    private void CollectAfterAbsence()
    {
        if ((Now - _CurrentSafeTime).TotalSeconds <= MaxCheckGap) return;
        HasClaimedCoins = false;
        GetCoinsWhileAway();
    }

    private void ChooseRow(ForestCharacter? newcomer) =>
        _currentSafeboxBalance = _SafeBoxData.GetBalancePerCharacters(CharactersManager.Instance!.CurrentCharactersNumber());

    private void Begin() => _CurrentSafeTime = SafeTimeData = Now;
}
