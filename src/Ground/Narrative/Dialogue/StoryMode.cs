namespace Fernhallow;

/// <summary>
/// A story has the player from its first command to its last, and as long as somebody's words stand there. While somebody speaks the HUD
/// steps back, and it stays away in the pauses: nobody is to open a window before the next line.
/// </summary>
public sealed class StoryMode : Component
{
    private const float Seconds = 0.3f;

    /// <summary>A story that nobody asked for doesn't begin under quick hands: their next taps would skip it.</summary>
    private const float SecondsOfRest = 0.9f;

    private readonly List<Action> _afterwards = [];

    private readonly SavedRecord<DueStories> _due = new("9d0c5a4e-6f0b-4c1e-8a57-2b8f7d3e91c6", static () => new());

    private bool _speaks;
    private bool _hidHud;
    private float _silence;

    /// <summary>Somebody begins to speak, or has nothing more to say.</summary>
    public static event Action? OnTalk;

    /// <summary>Whether somebody speaks, and all signs of the village keep quiet. Those of the first play belong to what is told.</summary>
    public static bool WantsQuiet => Scenes.The<StoryMode>() is { _speaks: true } && !Play.Is(PlayMode.Taught);

    /// <summary>When the village is there, and can be told what the last game didn't come to. Null where no village is.</summary>
    internal Func<Moment?> Begins { get; init; } = static () => null;

    /// <summary>Somebody waits to tell something: what explains it comes after the news.</summary>
    public static bool HasNews => Scenes.The<StoryMode>() is { } teller && teller._due.Value.keys.Count > 0;

    private static bool AreWordsShown => SayDialog.IsAnyShown || MenuDialog.ActiveMenuDialog is { Running: true };

    /// <summary>For a story that nobody asked for: it is told as soon as nobody else has the player. If the game ends before its last line,
    /// the next one tells it.</summary>
    /// <param name="about">Stands in the village, and is seen above the words.</param>
    /// <param name="isKnown">Whether the player has seen it for itself meanwhile: then it is no news any more.</param>
    public static void TellWhenCalm(TemplateReference story, Vector2? about = null, Func<bool>? isKnown = null)
    {
        if (Scenes.The<StoryMode>() is not { } teller) return;
        teller._due.Change(d => d.keys.Add(story.Key));
        teller.Run(teller.Tell(story, about, isKnown));
    }

    /// <summary>It has been overtaken by what happened since.</summary>
    public static void Forget(TemplateReference story) => Scenes.The<StoryMode>()?._due.Change(d => d.keys.RemoveAll(k => k == story.Key));

    /// <summary>For what a story leaves behind, such as a present, and that it was heard. All of it happens in one frame and is saved
    /// together: if the game ends before, the story can be told once more.</summary>
    public static void WhenOver(Action act)
    {
        if (Scenes.The<StoryMode>() is { } teller) teller._afterwards.Add(act);
        else act();
    }

    protected override void OnCreated() => Play.Follow(PlayMode.Story, this, static () => Block.AllExecuting.Count > 0 || AreWordsShown);

    protected override void OnStarted()
    {
        var due = _due.Value.keys.ToArray(); // before this game adds its own
        Begins()?.WhenDone(this, () =>
        {
            foreach (var key in due) Run(Tell(new TemplateReference(key)));
        });
    }

    protected override void OnLateFrame()
    {
        if (_afterwards.Count > 0 && !Play.Is(PlayMode.Story)) Leave();
        var speaks = AreWordsShown;
        _silence = speaks || Block.AllExecuting.Count > 0 ? 0 : _silence + Time.UnscaledDelta;
        if (speaks && !_speaks) Begin();
        else if (_speaks && _silence > Seconds) End(); // between two speakers nothing flickers
    }

    private void Leave()
    {
        var all = _afterwards.ToArray();
        _afterwards.Clear();
        foreach (var act in all) act();
        SaveManager.Serialize();
    }

    private void Begin()
    {
        _speaks = true;
        Touches.AwaitRest(); // the first words are not skipped by taps that were meant for the village
        var hud = Scenes.The<ScreenControls>().OrNull();
        _hidHud = hud?.IsEnable() ?? false;
        if (_hidHud) hud!.EnableInGameUI(false, 0, Seconds);
        OnTalk.Raise();
    }

    private void End()
    {
        _speaks = false;
        if (_hidHud) Scenes.The<ScreenControls>().OrNull()?.EnableInGameUI(true, 1, Seconds);
        OnTalk.Raise();
    }

    private bool IsDue(TemplateReference story) => _due.Value.keys.Contains(story.Key);

    private IEnumerator<Wait> Tell(TemplateReference story, Vector2? about = null, Func<bool>? isKnown = null)
    {
        yield return Wait.Until(() =>
        {
            if (isKnown?.Invoke() == true) Forget(story);
            return (Play.IsCalmFor(null, PlayMode.Lesson) && Play.HaveHandsRested(SecondsOfRest)) || !IsDue(story);
        });
        if (!IsDue(story)) yield break;
        using var _ = Play.Enter(PlayMode.Story, this);
        if (about is { } seen && CameraController.instance.OrNull() is { } camera)
            yield return Wait.Seconds(camera.BringOut(seen, 2, halfWidth: 1.2f));
        using var view = about is { } place ? Listen(CameraController.instance.OrNull(), c => c.LiftAboveWords(place),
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
        _due.Change(d => d.keys.Remove(story.Key));
    }
}

/// <summary>Saved: what nobody has heard to its end yet.</summary>
public sealed class DueStories
{
    public List<string> keys = [];
}
