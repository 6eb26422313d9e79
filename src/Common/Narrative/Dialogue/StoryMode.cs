namespace Fernhallow;

/// <summary>
/// Starts queued dialogues, and keeps the game in <see cref="GameState.Story"/> while any dialogue runs. The HUD is hidden during the whole
/// dialogue, also in short pauses, so that the player can't open a window between two lines.
/// </summary>
public sealed class StoryMode : Component
{
    private const float Seconds = 0.3f;

    /// <summary>Seconds without input before a queued dialogue starts. A player who is still tapping would skip its first lines.</summary>
    private const float IdleSeconds = 0.9f;

    /// <summary>Longest pause in seconds between two taps of a player who sells one piece after another.</summary>
    private const float SlowTapSeconds = 1.5f;

    private readonly List<Action> _afterStory = [];

    private readonly SavedRecord<QueuedDialogues> _queue = new("9d0c5a4e-6f0b-4c1e-8a57-2b8f7d3e91c6", static () => new());

    private bool _isTalking;
    private bool _hidHud;
    private float _silence;

    /// <summary>Raised when the first text of a dialogue appears, and again when the dialogue is over.</summary>
    public static event Action? OnTalk;

    /// <summary>
    /// Whether the icons in the village are hidden because of a dialogue. They stay visible in the main tutorial, because its dialogues
    /// refer to them.
    /// </summary>
    public static bool HidesIcons => Scenes.The<StoryMode>() is { _isTalking: true } && !GameStates.Is(GameState.MainTutorial);

    /// <summary>
    /// Returns the event that must have happened before queued dialogues from the last session can start. Null if the scene has no village.
    /// </summary>
    internal Func<ReadyEvent?> VillageReady { get; init; } = static () => null;

    /// <summary>
    /// Whether a dialogue is waiting to start. Tutorials wait for this dialogue, because it may announce the feature that they explain.
    /// </summary>
    public static bool HasQueuedDialogue => Scenes.The<StoryMode>() is { } storyMode && storyMode._queue.Value.keys.Count > 0;

    private static bool IsTextShown => SayDialog.IsAnyShown || MenuDialog.ActiveMenuDialog is { Running: true };

    /// <summary>
    /// Queues a dialogue that the player didn't ask for. It starts when the player is free. If the game ends before the last line, the
    /// dialogue starts again in the next session.
    /// </summary>
    /// <param name="focus">Position in the village that the camera shows above the text. If it is null, the camera doesn't move.</param>
    /// <param name="isKnown">Returns true if the player has already found out what the dialogue tells. The dialogue is removed from the
    /// queue then.</param>
    public static void Enqueue(TemplateReference story, Vector2? focus = null, Func<bool>? isKnown = null)
    {
        if (Scenes.The<StoryMode>() is not { } storyMode) return;
        storyMode._queue.Change(d => d.keys.Add(story.Key));
        storyMode.Run(storyMode.PlayWhenFree(story, focus, isKnown));
    }

    /// <summary>Removes a dialogue from the queue, because it is no longer needed.</summary>
    public static void RemoveFromQueue(TemplateReference story) =>
        Scenes.The<StoryMode>()?._queue.Change(d => d.keys.RemoveAll(k => k == story.Key));

    /// <summary>
    /// Runs an action when the current dialogue is over, for example to give the player a present. All these actions run in one frame and
    /// are saved together. If the game ends earlier, none of them is saved, and the dialogue can be played again.
    /// </summary>
    public static void RunAfterStory(Action act)
    {
        if (Scenes.The<StoryMode>() is { } storyMode) storyMode._afterStory.Add(act);
        else act();
    }

    /// <summary>
    /// Ignores taps for a moment if the player has just tapped. Call this method before a dialogue that starts by itself. A player who is
    /// selling goods quickly would otherwise skip the first line.
    /// </summary>
    internal static void IgnoreStrayTaps()
    {
        if (Time.RealSeconds - Touches.LastTime < SlowTapSeconds) Touches.LockInput(SlowTapSeconds, extension: SlowTapSeconds);
    }

    protected override void OnCreated() =>
    GameStates.EnterWhile(GameState.Story, this, static () => Block.AllExecuting.Count > 0 || IsTextShown);

    protected override void OnStarted()
    {
        // Only the dialogues from the last session are started here. Enqueue starts those that are added in this session.
        var due = _queue.Value.keys.ToArray();
        VillageReady()?.Subscribe(this, () =>
        {
            foreach (var key in due) Run(PlayWhenFree(new TemplateReference(key)));
        });
    }

    protected override void OnLateFrame()
    {
        if (_afterStory.Count > 0 && !GameStates.Is(GameState.Story)) RunQueuedActions();
        var speaks = IsTextShown;
        _silence = speaks || Block.AllExecuting.Count > 0 ? 0 : _silence + Time.UnscaledDelta;
        if (speaks && !_isTalking) Begin();
        else if (_isTalking && _silence > Seconds) End(); // the delay prevents flickering between two speakers
    }

    private void RunQueuedActions()
    {
        var all = _afterStory.ToArray();
        _afterStory.Clear();
        foreach (var act in all) act();
        SaveManager.Serialize();
    }

    private void Begin()
    {
        _isTalking = true;
        Touches.LockInput(); // taps that were meant for the village must not skip the first line
        var hud = Scenes.The<ScreenControls>().OrNull();
        _hidHud = hud?.IsEnable() ?? false;
        if (_hidHud) hud!.EnableInGameUI(false, 0, Seconds);
        OnTalk.Raise();
    }

    private void End()
    {
        _isTalking = false;
        if (_hidHud) Scenes.The<ScreenControls>().OrNull()?.EnableInGameUI(true, 1, Seconds);
        OnTalk.Raise();
    }

    private bool IsQueued(TemplateReference story) => _queue.Value.keys.Contains(story.Key);

    private IEnumerator<Wait> PlayWhenFree(TemplateReference story, Vector2? focus = null, Func<bool>? isKnown = null)
    {
        yield return Wait.Until(() =>
        {
            if (isKnown?.Invoke() == true) RemoveFromQueue(story);
            return (GameStates.CanInterruptFor(null, GameState.AnyTutorial) && GameStates.NoInputFor(IdleSeconds)
                && !PlayerPresence.IsAway) || !IsQueued(story);
        });
        if (!IsQueued(story)) yield break;
        using var _ = GameStates.Enter(GameState.Story, this);
        if (focus is { } position && CameraController.instance.OrNull() is { } camera)
            yield return Wait.Seconds(camera.BringIntoView(position, 2, halfWidth: 1.2f));
        using var view = focus is { } place ? Listen(CameraController.instance.OrNull(), c => c.LiftAboveWords(place),
            static c => c.LiftAboveWords(null), whileEnabled: true) : null;
        SceneObject? created = null;
        var isCreated = false;
        story.Instantiate(null, m => (created, isCreated) = (m, true));
        yield return Wait.Until(() => isCreated);
        if (created?.Get<Flowchart>() is { } flowchart)
        {
            IgnoreStrayTaps();
            flowchart.ExecuteBlock("Init");
            yield return Wait.Until(() => !flowchart.Alive() || !flowchart.Blocks.Exists(static b => b.IsExecuting));
        }
        if (created.Alive()) TemplateReference.Release(created);
        _queue.Change(d => d.keys.Remove(story.Key));
    }
}

/// <summary>Saved list of the dialogues that the player hasn't heard to the end yet.</summary>
public sealed class QueuedDialogues
{
    public List<string> keys = [];
}
