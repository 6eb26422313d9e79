namespace Fernhallow;

/// <summary>Shows a greeting when the player comes back on another day. Gifts, stories and questions wait until it has been read.</summary>
public sealed class DailyGreeting : Component
{
    /// <summary>Hour at which a new day begins. Players who continue past midnight are not greeted again.</summary>
    private const int FirstHour = 5;

    private const float SecondsToNotice = 1;
    private const float SecondsToWave = 0.5f;
    private const float SecondsToRead = 3.5f;

    private bool _isPending;

    public required DialoguesTutorial Board { get; init; }

    internal static DateTime Today => NTimeManager.CurrentTime.AddHours(-FirstHour).Date;

    /// <summary>Localisation key of the greeting for the current time of day.</summary>
    private static string GreetingKey => NTimeManager.CurrentTime.Hour switch
    {
        >= FirstHour and < 12 => "Greeting_Morning",
        >= 12 and < 18 => "Greeting_Afternoon",
        >= 18 and < 21 => "Greeting_Evening",
        _ => "Greeting_Night",
    };

    /// <summary>Stores in the save that the player has already been greeted today.</summary>
    public static void MarkGreeted() => SaveManager.SetPersistentVariable("User", "GreetedOn", Today);

    internal static SceneObject Compose()
    {
        var board = DialoguesTutorial.Compose();
        board.Get<Group>()!.BlocksTouches = false;
        return Ui.Canvas("Good morning", 2, DialoguesTutorial.AboveGoods(board))
            .With(new DailyGreeting { Board = board.Get<DialoguesTutorial>()! });
    }

    protected override void OnStarted() => FernhallowGameManager.Instance.Loaded.Subscribe(this, () =>
    {
        // The main tutorial ends with its own greeting, so the player isn't greeted again on that day.
        if (GameStates.Is(GameState.MainTutorial)) FernhallowTutorialController.Instance.Finished.Subscribe(this, MarkGreeted);
        else GreetWhen(static () => !ScreenEffectsManager.Instance.HasLeafCurtain);
        TimersManager.SetLoopableTimer(this, SecondsToNotice, GreetOnReturn);
    });

    protected override void OnFocus(bool gained)
    {
        if (gained && FernhallowGameManager.Instance.FinishedLoading) GreetWhen(static () => GameStates.CanInterruptFor(null));
    }

    /// <summary>
    /// Greets the player after the first touch in the morning. This is needed if the game's window has stayed in front overnight: no focus
    /// event then tells that the player is back.
    /// </summary>
    private void GreetOnReturn()
    {
        if (!Touches.IsIdleFor(SecondsToNotice)) GreetWhen(static () => GameStates.CanInterruptFor(null));
    }

    private void GreetWhen(Func<bool> isSeen)
    {
        if (!_isPending && IsNewDay()) Run(Greet(isSeen));
    }

    private static bool IsNewDay() =>
        !GameStates.Is(GameState.MainTutorial) && SaveManager.GetPersistentVariable("User", "GreetedOn", DateTime.MinValue) != Today;

    private IEnumerator<Wait> Greet(Func<bool> isSeen)
    {
        _isPending = true;
        yield return Wait.Until(isSeen);
        using (GameStates.Enter(GameState.Greeting, this))
        {
            Board.SetDialogueTutorial(GreetingKey, below: true);
            yield return Wait.Seconds(SecondsToWave);
            Wave();
            yield return Wait.Seconds(SecondsToRead);
            Board.HideUIDialogue();
        }
        MarkGreeted();
        _isPending = false;
    }

    /// <summary>Lets the neighbour nearest to the middle of the screen wave.</summary>
    private static void Wave()
    {
        var middle = CameraController.instance.CameraPosition;
        var nearest = CharactersManager.Instance?.CharactersInScene
            .Where(static c => c.AnimatorController is { IsAppearing: false, IsReplacedByDouble: false })
            .MinBy(c => Vector2.DistanceSquared(c.Owner.Transform.WorldPosition, middle));
        if (nearest == null) return;
        Zelt.AudioManager?.PlaySoundOneShotByName("Hello_SFX_Gameplay");
        nearest.AnimatorController!.GreetInPassing();
    }
}
