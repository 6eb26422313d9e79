namespace Fernhallow;

/// <summary>Says a line over the goods, once in a village and only while the player has time for it.</summary>
public sealed class PassingHint : Component
{
    private const float SecondsToRead = 7;
    private const float SecondsToGlance = 3.5f;

    /// <summary>What is seen together with a line comes when the line stands there, and nobody has cut it short.</summary>
    private const float SecondsToBegin = 0.8f;

    /// <summary>So long after its cause a line still belongs to it.</summary>
    private const float SecondsToRemember = 8;

    private readonly HashSet<string> _begun = [];
    private bool _isSpeaking;

    public required DialoguesTutorial Board { get; init; }

    /// <summary>It waits for a calm moment. Whoever is called away before the end is told again.</summary>
    /// <param name="readFlag">The saved variable for whoever has read it.</param>
    /// <param name="arguments">Fills the places of the text, if it has any.</param>
    public static void ShowOnce(string readFlag, string key, params object[] arguments) =>
        ShowOnceWhile(static () => true, readFlag, key, arguments);

    /// <summary>The same about something that comes and goes.</summary>
    /// <param name="isSeen">Whether it is there now.</param>
    public static void ShowOnceWhile(Func<bool> isSeen, string readFlag, string key, params object[] arguments)
    {
        if (Scenes.The<PassingHint>() is { } hint && !SaveManager.GetPersistentVariable("Tutorial", readFlag, false)
            && hint._begun.Add(readFlag))
            hint.Run(hint.Speak(isSeen, readFlag, key, arguments));
    }

    /// <summary>The same about what the player does right now: it comes next, or waits for the next time that it is done.</summary>
    public static void ShowOnceNext(string readFlag, string key)
    {
        if (Scenes.The<PassingHint>() is { } hint && !SaveManager.GetPersistentVariable("Tutorial", readFlag, false)
            && hint._begun.Add(readFlag))
            hint.Run(hint.SpeakNext(readFlag, key));
    }

    /// <summary>For what happens again and again: it is explained until somebody has read it, and from then on a glance is enough.
    /// </summary>
    /// <param name="first">The whole explanation.</param>
    /// <param name="again">What happened, in a few words.</param>
    /// <param name="show">What is to be seen as soon as the player has time for it, together with the words unless it is too late for
    /// those.</param>
    public static void Mention(string readFlag, string first, string again, Action show, params object[] arguments)
    {
        if (Scenes.The<PassingHint>() is { } hint) hint.Run(hint.Glance(readFlag, first, again, show, arguments));
        else show();
    }

    /// <summary>Whether a line stands there. Who begins by itself and can wait lets it be read.</summary>
    public static bool IsSpeaking => Scenes.The<PassingHint>() is { _isSpeaking: true };

    /// <summary>Whether a word would be read now, also by somebody who goes on tapping.</summary>
    public static bool CanBeRead => GameStates.CanInterruptFor(null) && !IsSpeaking;

    internal static SceneObject Compose()
    {
        var board = DialoguesTutorial.Compose();
        board.Get<Group>()!.BlocksTouches = false; // the village goes on behind it
        return Ui.Canvas("Passing hint", DialoguesTutorial.Order, DialoguesTutorial.AboveGoods(board))
            .With(new PassingHint { Board = board.Get<DialoguesTutorial>()! });
    }

    private IEnumerator<Wait> Speak(Func<bool> isSeen, string readFlag, string key, object[] arguments)
    {
        for (var isRead = false; !isRead;)
        {
            yield return Wait.Until(() => GameStates.CanInterrupt && !_isSpeaking && isSeen());
            if (SaveManager.GetPersistentVariable("Tutorial", readFlag, false)) yield break; // somebody asked meanwhile
            yield return Wait.For(Say(key, arguments, onRead: () => isRead = true));
        }
        SaveManager.SetPersistentVariable("Tutorial", readFlag, true);
    }

    private IEnumerator<Wait> SpeakNext(string readFlag, string key)
    {
        yield return Wait.Until(static () => GameStates.Current == GameState.Free);
        var isRead = false;
        for (var waited = 0f; waited < SecondsToRemember; waited += Time.Delta)
        {
            if (GameStates.CanInterrupt && !_isSpeaking)
            {
                yield return Wait.For(Say(key, [], onRead: () => isRead = true));
                break;
            }
            yield return Wait.Frame;
        }
        if (isRead) SaveManager.SetPersistentVariable("Tutorial", readFlag, true);
        else _begun.Remove(readFlag);
    }

    private IEnumerator<Wait> Glance(string readFlag, string first, string again, Action show, object[] arguments)
    {
        var (isShown, since) = (false, Time.Seconds);
        for (var isRead = false; !isRead;)
        {
            yield return Wait.Until(static () => CanBeRead);
            var isKnown = SaveManager.GetPersistentVariable("Tutorial", readFlag, false);
            if (Time.Seconds - since > SecondsToRemember || (isShown && isKnown)) // it is over, or somebody else has explained it
            {
                Show();
                yield break;
            }
            yield return Wait.For(isKnown ? Say(again, arguments, SecondsToGlance, () => isRead = true, Show)
                : Say(first, arguments, onRead: () => isRead = true, onBegun: Show));
        }
        SaveManager.SetPersistentVariable("Tutorial", readFlag, true);

        void Show()
        {
            if (!isShown) show();
            isShown = true;
        }
    }

    /// <param name="onBegun">When the line has stood there for a moment.</param>
    private IEnumerator<Wait> Say(string key, object[] arguments, float seconds = SecondsToRead, Action? onRead = null,
        Action? onBegun = null)
    {
        _isSpeaking = true; // before anybody else who waits finds it free in the same frame
        Board.SetDialogueTutorial(key, below: true, arguments);
        var read = 0f;
        for (; read < seconds && GameStates.Current == GameState.Free; read += Time.Delta)
        {
            if (read >= SecondsToBegin)
            {
                onBegun?.Invoke();
                onBegun = null;
            }
            yield return Wait.Frame;
        }
        Board.HideUIDialogue();
        yield return Wait.Seconds(0.4f); // the next line is seen to be another one
        _isSpeaking = false;
        if (read >= SecondsToGlance) onRead?.Invoke(); // whoever does at once what it says knows it, too
    }
}
