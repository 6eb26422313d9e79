namespace Fernhallow;

/// <summary>
/// Shows short hints above the row of goods at the lower edge of the screen. A hint waits until the player has time to read it.
/// </summary>
public sealed class PassingHint : Component
{
    private const float SecondsToRead = 7;
    private const float SecondsToGlance = 3.5f;

    /// <summary>Seconds for which a hint is visible before its related effect starts, so that the player sees both together.</summary>
    private const float SecondsToBegin = 0.8f;

    /// <summary>Seconds after an event in which a hint about it still makes sense.</summary>
    private const float SecondsToRemember = 8;

    private readonly HashSet<string> _begun = [];
    private bool _isSpeaking;

    public required DialoguesTutorial Board { get; init; }

    /// <summary>Shows a hint once per village, as soon as the player is idle. If the hint is interrupted, it is shown again.</summary>
    /// <param name="readFlag">Name of the saved variable that is set when the hint has been read.</param>
    /// <param name="isAtTop">Whether the hint is shown at the upper edge, because it would cover its subject at the lower one.</param>
    public static void ShowOnce(string readFlag, string key, bool isAtTop = false) =>
        ShowOnceWhile(static () => true, readFlag, key, isAtTop);

    /// <summary>Shows a hint once per village, but only while its subject is visible.</summary>
    /// <param name="isSeen">Returns whether the subject of the hint is visible now.</param>
    public static void ShowOnceWhile(Func<bool> isSeen, string readFlag, string key, bool isAtTop = false)
    {
        if (Scenes.The<PassingHint>() is { } hint && !SaveManager.GetPersistentVariable("Tutorial", readFlag, false)
            && hint._begun.Add(readFlag))
            hint.Run(hint.Speak(isSeen, readFlag, key, isAtTop));
    }

    /// <summary>
    /// Shows a hint once per village, directly after the player's current action. If the hint is not read in time, it is shown after the
    /// next such action.
    /// </summary>
    public static void ShowOnceNext(string readFlag, string key)
    {
        if (Scenes.The<PassingHint>() is { } hint && !SaveManager.GetPersistentVariable("Tutorial", readFlag, false)
            && hint._begun.Add(readFlag))
            hint.Run(hint.SpeakNext(readFlag, key));
    }

    /// <summary>
    /// Shows a hint about a repeated event. The long text is shown until the player has read it once, and a short text from then on.
    /// </summary>
    /// <param name="first">Text with the whole explanation.</param>
    /// <param name="again">Short text for later events.</param>
    /// <param name="show">Starts the effect that belongs to the hint. It is called when the player has time to watch, even if it is too
    /// late for the text.</param>
    public static void Mention(string readFlag, string first, string again, Action show, params object[] arguments)
    {
        if (Scenes.The<PassingHint>() is { } hint) hint.Run(hint.Glance(readFlag, first, again, show, arguments));
        else show();
    }

    /// <summary>Shows a hint at the upper edge, so that it doesn't cover the neighbour that it is about.</summary>
    /// <inheritdoc cref="Mention"/>
    internal static void MentionAtTop(string readFlag, string key, Action show, params object[] arguments)
    {
        if (Scenes.The<PassingHint>() is { } hint) hint.Run(hint.Glance(readFlag, key, key, show, arguments, isAtTop: true));
    }

    /// <summary>Whether a hint is visible now. Less urgent messages should wait until it has been read.</summary>
    public static bool IsSpeaking => Scenes.The<PassingHint>() is { _isSpeaking: true };

    /// <summary>Whether a hint can be shown now. The player doesn't have to be idle for it.</summary>
    public static bool CanBeRead => GameStates.CanInterruptFor(null) && !IsSpeaking;

    internal static SceneObject Compose()
    {
        var board = DialoguesTutorial.Compose();
        board.Get<Group>()!.BlocksTouches = false; // taps on the hint go through to the village
        return Ui.Canvas("Passing hint", DialoguesTutorial.Order, DialoguesTutorial.AboveGoods(board))
            .With(new PassingHint { Board = board.Get<DialoguesTutorial>()! });
    }

    private IEnumerator<Wait> Speak(Func<bool> isSeen, string readFlag, string key, bool isAtTop)
    {
        for (var isRead = false; !isRead;)
        {
            yield return Wait.Until(() => GameStates.CanInterrupt && !_isSpeaking && isSeen());
            // another caller has already shown the same hint
            if (SaveManager.GetPersistentVariable("Tutorial", readFlag, false)) yield break;
            yield return Wait.For(Say(key, [], onRead: () => isRead = true, isAtTop: isAtTop));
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

    private IEnumerator<Wait> Glance(string readFlag, string first, string again, Action show, object[] arguments,
        bool isAtTop = false)
    {
        var (isShown, since) = (false, Time.Seconds);
        for (var isRead = false; !isRead;)
        {
            yield return Wait.Until(static () => CanBeRead);
            var isKnown = SaveManager.GetPersistentVariable("Tutorial", readFlag, false);
            // the event is too long ago, or another call has already explained it
            if (Time.Seconds - since > SecondsToRemember || (isShown && isKnown))
            {
                Show();
                yield break;
            }
            yield return Wait.For(isKnown ? Say(again, arguments, SecondsToGlance, () => isRead = true, Show, isAtTop)
                : Say(first, arguments, onRead: () => isRead = true, onBegun: Show, isAtTop: isAtTop));
        }
        SaveManager.SetPersistentVariable("Tutorial", readFlag, true);

        void Show()
        {
            if (!isShown) show();
            isShown = true;
        }
    }

    /// <summary>Shows a text until it has been read or the player does something else.</summary>
    /// <param name="onBegun">Called when the text has been visible for a short time.</param>
    private IEnumerator<Wait> Say(string key, object[] arguments, float seconds = SecondsToRead, Action? onRead = null,
        Action? onBegun = null, bool isAtTop = false)
    {
        _isSpeaking = true; // set immediately, so that no other waiting hint starts in the same frame
        Board.SetDialogueTutorial(key, below: !isAtTop, arguments);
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
        yield return Wait.Seconds(0.4f); // a short pause between two hints, so that the player notices the change of the text
        _isSpeaking = false;
        // a hint that was interrupted after a short time also counts as read, because the player has probably followed it
        if (read >= SecondsToGlance) onRead?.Invoke();
    }
}
