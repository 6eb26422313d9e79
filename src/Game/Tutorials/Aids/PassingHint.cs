namespace Fernhallow.Tutorials;

/// <summary>Says a line over the goods, once in a village and only while the player has time for it.</summary>
public sealed class PassingHint : Component
{
    private const float SecondsToRead = 7;

    private readonly HashSet<string> _begun = [];
    private bool _speaks;

    public required DialoguesTutorial Board { get; init; }

    /// <summary>It waits for a calm moment. Whoever is called away before the end is told again.</summary>
    /// <param name="known">The saved variable for whoever has read it.</param>
    /// <param name="about">Fills the places of the text, if it has any.</param>
    public static void Tell(string known, string key, params object[] about)
    {
        if (Scenes.The<PassingHint>() is { } hint && !SaveManager.GetPersistentVariable("Tutorial", known, false) && hint._begun.Add(known))
            hint.Run(hint.Speak(known, key, about));
    }

    /// <summary>For what happens this very moment, which waited for <see cref="CanTell"/>: later the words would fit nothing.</summary>
    public static void TellNow(string known, string key, params object[] about)
    {
        if (Scenes.The<PassingHint>() is not { } hint || SaveManager.GetPersistentVariable("Tutorial", known, false)) return;
        SaveManager.SetPersistentVariable("Tutorial", known, true);
        hint.Run(hint.Say(key, about));
    }

    /// <summary>Whether it would be read now, or has been. What needs the explanation can wait for it.</summary>
    public static bool CanTell(string known) =>
        (Play.IsCalm && Scenes.The<PassingHint>() is not { _speaks: true }) || SaveManager.GetPersistentVariable("Tutorial", known, false);

    internal static SceneObject Compose()
    {
        var board = DialoguesTutorial.Compose();
        board.Get<Group>()!.BlocksTouches = false; // the village goes on behind it
        return Ui.Canvas("Passing hint", DialoguesTutorial.Order, DialoguesTutorial.AboveGoods(board))
            .With(new PassingHint { Board = board.Get<DialoguesTutorial>()! });
    }

    private IEnumerator<Wait> Speak(string known, string key, object[] about)
    {
        for (var isRead = false; !isRead;)
        {
            yield return Wait.Until(() => Play.IsCalm && !_speaks);
            yield return Wait.For(Say(key, about, () => isRead = true));
        }
        SaveManager.SetPersistentVariable("Tutorial", known, true);
    }

    private IEnumerator<Wait> Say(string key, object[] about, Action? onRead = null)
    {
        _speaks = true;
        Board.SetDialogueTutorial(key, below: true, about);
        var read = 0f;
        for (; read < SecondsToRead && Play.Modes == PlayMode.Free; read += Time.Delta) yield return Wait.Frame;
        Board.HideUIDialogue();
        _speaks = false;
        if (read >= SecondsToRead) onRead?.Invoke();
    }
}
