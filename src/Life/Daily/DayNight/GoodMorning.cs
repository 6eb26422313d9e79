namespace Fernhallow;

/// <summary>The village's first word to whoever comes back on another day. Gifts, stories and questions let it be heard.</summary>
public sealed class GoodMorning : Component
{
    /// <summary>Who plays past midnight has had this day's greeting.</summary>
    private const int FirstHour = 5;

    private const float SecondsToNotice = 1;
    private const float SecondsToWave = 0.5f;
    private const float SecondsToRead = 3.5f;

    private bool _isAboutTo;

    public required DialoguesTutorial Board { get; init; }

    internal static DateTime Today => NTimeManager.CurrentTime.AddHours(-FirstHour).Date;

    /// <summary>How one greets now.</summary>
    private static string Words => NTimeManager.CurrentTime.Hour switch
    {
        >= FirstHour and < 12 => "Greeting_Morning",
        >= 12 and < 18 => "Greeting_Afternoon",
        >= 18 and < 21 => "Greeting_Evening",
        _ => "Greeting_Night",
    };

    /// <summary>Nobody is greeted any more today.</summary>
    public static void Note() => SaveManager.SetPersistentVariable("User", "GreetedOn", Today);

    internal static SceneObject Compose()
    {
        var board = DialoguesTutorial.Compose();
        board.Get<Group>()!.BlocksTouches = false;
        return Ui.Canvas("Good morning", 2, DialoguesTutorial.AboveGoods(board))
            .With(new GoodMorning { Board = board.Get<DialoguesTutorial>()! });
    }

    protected override void OnStarted() => FernhallowGameManager.Instance.Loaded.WhenDone(this, () =>
    {
        if (Play.Is(PlayMode.Taught)) FernhallowTutorialController.Instance.Finished.WhenDone(this, Note); // its last word is this one
        else GreetWhen(static () => !ScreenEffectsManager.Instance.HasLeaves);
        TimersManager.SetLoopableTimer(this, SecondsToNotice, GreetWhoIsBack);
    });

    protected override void OnFocus(bool gained)
    {
        if (gained && FernhallowGameManager.Instance.FinishedLoading) GreetWhen(static () => Play.IsCalmFor(null));
    }

    /// <summary>A window that lay in front all night gets no focus in the morning. The first hand tells that somebody is there.</summary>
    private void GreetWhoIsBack()
    {
        if (!Touches.AreStill(SecondsToNotice)) GreetWhen(static () => Play.IsCalmFor(null));
    }

    private void GreetWhen(Func<bool> isSeen)
    {
        if (!_isAboutTo && IsNewDay()) Run(Greet(isSeen));
    }

    private static bool IsNewDay() =>
        !Play.Is(PlayMode.Taught) && SaveManager.GetPersistentVariable("User", "GreetedOn", DateTime.MinValue) != Today;

    private IEnumerator<Wait> Greet(Func<bool> isSeen)
    {
        _isAboutTo = true;
        yield return Wait.Until(isSeen);
        using (Play.Enter(PlayMode.Greeted, this))
        {
            Board.SetDialogueTutorial(Words, below: true);
            yield return Wait.Seconds(SecondsToWave);
            Wave();
            yield return Wait.Seconds(SecondsToRead);
            Board.HideUIDialogue();
        }
        Note();
        _isAboutTo = false;
    }

    /// <summary>Whoever stands in the middle says hello.</summary>
    private static void Wave()
    {
        var middle = CameraController.instance.CameraPosition;
        var nearest = CharactersManager.Instance?.CharactersInScene
            .Where(static c => c.AnimatorController is { IsAppearing: false, IsAway: false })
            .MinBy(c => Vector2.DistanceSquared(c.Owner.Transform.WorldPosition, middle));
        if (nearest == null) return;
        Zelt.AudioManager?.PlaySoundOneShotByName("Hello_SFX_Gameplay");
        nearest.AnimatorController!.GreetInPassing();
    }
}
