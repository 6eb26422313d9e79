namespace Fernhallow;

/// <summary>
/// A story has the player from its first command to its last, and as long as somebody's words stand there. While somebody speaks the HUD
/// steps back, and it stays away in the pauses: nobody is to open a window before the next line.
/// </summary>
public sealed class StoryMode : Component
{
    private const float Seconds = 0.3f;

    /// <summary>A story that nobody asked for doesn't begin under quick hands: their next taps would skip it.</summary>
    private const float IdleSeconds = 0.9f;

    private readonly List<Action> _afterStory = [];

    private readonly SavedRecord<QueuedDialogues> _queue = new("9d0c5a4e-6f0b-4c1e-8a57-2b8f7d3e91c6", static () => new());

    private bool _isSomebodySpeaking;
    private bool _hidHud;
    private float _silence;

    /// <summary>Somebody begins to speak, or has nothing more to say.</summary>
    public static event Action? OnTalk;

    /// <summary>Whether somebody speaks, and all signs of the village keep quiet. Those of the first play belong to what is told.</summary>
    public static bool HidesIcons => Scenes.The<StoryMode>() is { _isSomebodySpeaking: true } && !GameStates.Is(GameState.MainTutorial);

    /// <summary>When the village is there, and can be told what the last game didn't come to. Null where no village is.</summary>
    internal Func<ReadyEvent?> VillageReady { get; init; } = static () => null;

    /// <summary>Somebody waits to tell something: what explains it comes after the news.</summary>
    public static bool HasQueuedDialogue => Scenes.The<StoryMode>() is { } teller && teller._queue.Value.keys.Count > 0;

    private static bool IsTextShown => SayDialog.IsAnyShown || MenuDialog.ActiveMenuDialog is { Running: true };

    /// <summary>For a story that nobody asked for: it is told as soon as nobody else has the player. If the game ends before its last line,
    /// the next one tells it.</summary>
    /// <param name="focus">Stands in the village, and is seen above the words.</param>
    /// <param name="isKnown">Whether the player has seen it for itself meanwhile: then it is no news any more.</param>
    public static void Enqueue(TemplateReference story, Vector2? focus = null, Func<bool>? isKnown = null)
    {
        if (Scenes.The<StoryMode>() is not { } teller) return;
        teller._queue.Change(d => d.keys.Add(story.Key));
        teller.Run(teller.PlayWhenFree(story, focus, isKnown));
    }

    /// <summary>It has been overtaken by what happened since.</summary>
    public static void RemoveFromQueue(TemplateReference story) =>
        Scenes.The<StoryMode>()?._queue.Change(d => d.keys.RemoveAll(k => k == story.Key));

    /// <summary>For what a story leaves behind, such as a present, and that it was heard. All of it happens in one frame and is saved
    /// together: if the game ends before, the story can be told once more.</summary>
    public static void RunAfterStory(Action act)
    {
        if (Scenes.The<StoryMode>() is { } teller) teller._afterStory.Add(act);
        else act();
    }

    protected override void OnCreated() =>
    GameStates.EnterWhile(GameState.Story, this, static () => Block.AllExecuting.Count > 0 || IsTextShown);

    protected override void OnStarted()
    {
        var due = _queue.Value.keys.ToArray(); // before this game adds its own
        VillageReady()?.Subscribe(this, () =>
        {
            foreach (var key in due) Run(PlayWhenFree(new TemplateReference(key)));
        });
    }

    protected override void OnLateFrame()
    {
        if (_afterStory.Count > 0 && !GameStates.Is(GameState.Story)) Leave();
        var speaks = IsTextShown;
        _silence = speaks || Block.AllExecuting.Count > 0 ? 0 : _silence + Time.UnscaledDelta;
        if (speaks && !_isSomebodySpeaking) Begin();
        else if (_isSomebodySpeaking && _silence > Seconds) End(); // between two speakers nothing flickers
    }

    private void Leave()
    {
        var all = _afterStory.ToArray();
        _afterStory.Clear();
        foreach (var act in all) act();
        SaveManager.Serialize();
    }

    private void Begin()
    {
        _isSomebodySpeaking = true;
        Touches.LockInput(); // the first words are not skipped by taps that were meant for the village
        var hud = Scenes.The<ScreenControls>().OrNull();
        _hidHud = hud?.IsEnable() ?? false;
        if (_hidHud) hud!.EnableInGameUI(false, 0, Seconds);
        OnTalk.Raise();
    }

    private void End()
    {
        _isSomebodySpeaking = false;
        if (_hidHud) Scenes.The<ScreenControls>().OrNull()?.EnableInGameUI(true, 1, Seconds);
        OnTalk.Raise();
    }

    private bool IsQueued(TemplateReference story) => _queue.Value.keys.Contains(story.Key);

    private IEnumerator<Wait> PlayWhenFree(TemplateReference story, Vector2? focus = null, Func<bool>? isKnown = null)
    {
        yield return Wait.Until(() =>
        {
            if (isKnown?.Invoke() == true) RemoveFromQueue(story);
            return (GameStates.CanInterruptFor(null, GameState.AnyTutorial) && GameStates.NoInputFor(IdleSeconds)) || !IsQueued(story);
        });
        if (!IsQueued(story)) yield break;
        using var _ = GameStates.Enter(GameState.Story, this);
        if (focus is { } seen && CameraController.instance.OrNull() is { } camera)
            yield return Wait.Seconds(camera.BringIntoView(seen, 2, halfWidth: 1.2f));
        using var view = focus is { } place ? Listen(CameraController.instance.OrNull(), c => c.LiftAboveWords(place),
            static c => c.LiftAboveWords(null), whileEnabled: true) : null;
        SceneObject? made = null;
        var isMade = false;
        story.Instantiate(null, m => (made, isMade) = (m, true));
        yield return Wait.Until(() => isMade);
        if (made?.Get<Flowchart>() is { } flowchart)
        {
            flowchart.ExecuteBlock("Init");
            yield return Wait.Until(() => !flowchart.Alive() || !flowchart.Blocks.Exists(static b => b.IsExecuting));
        }
        if (made.Alive()) TemplateReference.Release(made);
        _queue.Change(d => d.keys.Remove(story.Key));
    }
}

/// <summary>Saved: what nobody has heard to its end yet.</summary>
public sealed class QueuedDialogues
{
    public List<string> keys = [];
}
