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
    private bool _speaks;

    public required DialoguesTutorial Board { get; init; }

    /// <summary>It waits for a calm moment. Whoever is called away before the end is told again.</summary>
    /// <param name="known">The saved variable for whoever has read it.</param>
    /// <param name="about">Fills the places of the text, if it has any.</param>
    public static void Tell(string known, string key, params object[] about) => TellWhen(static () => true, known, key, about);

    /// <summary>The same about something that comes and goes.</summary>
    /// <param name="isSeen">Whether it is there now.</param>
    public static void TellWhen(Func<bool> isSeen, string known, string key, params object[] about)
    {
        if (Scenes.The<PassingHint>() is { } hint && !SaveManager.GetPersistentVariable("Tutorial", known, false) && hint._begun.Add(known))
            hint.Run(hint.Speak(isSeen, known, key, about));
    }

    /// <summary>The same about what the player does right now: it comes next, or waits for the next time that it is done.</summary>
    public static void TellNext(string known, string key)
    {
        if (Scenes.The<PassingHint>() is { } hint && !SaveManager.GetPersistentVariable("Tutorial", known, false) && hint._begun.Add(known))
            hint.Run(hint.SpeakNext(known, key));
    }

    /// <summary>For what happens again and again: it is explained until somebody has read it, and from then on a glance is enough.
    /// </summary>
    /// <param name="first">The whole explanation.</param>
    /// <param name="again">What happened, in a few words.</param>
    /// <param name="show">What is to be seen as soon as the player has time for it, together with the words unless it is too late for
    /// those.</param>
    public static void Mention(string known, string first, string again, Action show, params object[] about)
    {
        if (Scenes.The<PassingHint>() is { } hint) hint.Run(hint.Glance(known, first, again, show, about));
        else show();
    }

    /// <summary>Whether a line stands there. Who begins by itself and can wait lets it be read.</summary>
    public static bool IsSpeaking => Scenes.The<PassingHint>() is { _speaks: true };

    /// <summary>Whether a word would be read now, also by somebody who goes on tapping.</summary>
    public static bool IsFree => Play.IsCalmFor(null) && !IsSpeaking;

    internal static SceneObject Compose()
    {
        var board = DialoguesTutorial.Compose();
        board.Get<Group>()!.BlocksTouches = false; // the village goes on behind it
        return Ui.Canvas("Passing hint", DialoguesTutorial.Order, DialoguesTutorial.AboveGoods(board))
            .With(new PassingHint { Board = board.Get<DialoguesTutorial>()! });
    }

    private IEnumerator<Wait> Speak(Func<bool> isSeen, string known, string key, object[] about)
    {
        for (var isRead = false; !isRead;)
        {
            yield return Wait.Until(() => Play.IsCalm && !_speaks && isSeen());
            if (SaveManager.GetPersistentVariable("Tutorial", known, false)) yield break; // somebody asked meanwhile
            yield return Wait.For(Say(key, about, onRead: () => isRead = true));
        }
        SaveManager.SetPersistentVariable("Tutorial", known, true);
    }

    private IEnumerator<Wait> SpeakNext(string known, string key)
    {
        yield return Wait.Until(static () => Play.Modes == PlayMode.Free);
        var isRead = false;
        for (var waited = 0f; waited < SecondsToRemember; waited += Time.Delta)
        {
            if (Play.IsCalm && !_speaks)
            {
                yield return Wait.For(Say(key, [], onRead: () => isRead = true));
                break;
            }
            yield return Wait.Frame;
        }
        if (isRead) SaveManager.SetPersistentVariable("Tutorial", known, true);
        else _begun.Remove(known);
    }

    private IEnumerator<Wait> Glance(string known, string first, string again, Action show, object[] about)
    {
        var (isShown, since) = (false, Time.Seconds);
        for (var isRead = false; !isRead;)
        {
            yield return Wait.Until(static () => IsFree);
            var isKnown = SaveManager.GetPersistentVariable("Tutorial", known, false);
            if (Time.Seconds - since > SecondsToRemember || (isShown && isKnown)) // it is over, or somebody else has explained it
            {
                Show();
                yield break;
            }
            yield return Wait.For(isKnown ? Say(again, about, SecondsToGlance, () => isRead = true, Show)
                : Say(first, about, onRead: () => isRead = true, onBegun: Show));
        }
        SaveManager.SetPersistentVariable("Tutorial", known, true);

        void Show()
        {
            if (!isShown) show();
            isShown = true;
        }
    }

    /// <param name="onBegun">When the line has stood there for a moment.</param>
    private IEnumerator<Wait> Say(string key, object[] about, float seconds = SecondsToRead, Action? onRead = null, Action? onBegun = null)
    {
        _speaks = true; // before anybody else who waits finds it free in the same frame
        Board.SetDialogueTutorial(key, below: true, about);
        var read = 0f;
        for (; read < seconds && Play.Modes == PlayMode.Free; read += Time.Delta)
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
        _speaks = false;
        if (read >= SecondsToGlance) onRead?.Invoke(); // whoever does at once what it says knows it, too
    }
}
