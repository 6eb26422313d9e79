namespace Fernhallow.Narrative;

/// <summary>
/// A story has the player from its first command to its last, and as long as somebody's words stand there. While somebody speaks the HUD
/// steps back, and it stays away in the pauses: nobody is to open a window before the next line.
/// </summary>
public sealed class StoryMode : Component
{
    private const float Seconds = 0.3f;

    private bool _speaks;
    private bool _hidHud;
    private float _silence;

    private static bool AreWordsShown => SayDialog.IsAnyShown || MenuDialog.ActiveMenuDialog is { Running: true };

    /// <summary>For a story that nobody asked for: it is told as soon as nobody else has the player.</summary>
    public static void TellWhenCalm(TemplateReference story)
    {
        if (Scenes.The<StoryMode>() is { } teller) teller.Run(teller.Tell(story));
    }

    protected override void OnCreated() => Play.Follow(PlayMode.Story, this, static () => Block.AllExecuting.Count > 0 || AreWordsShown);

    protected override void OnLateFrame()
    {
        var speaks = AreWordsShown;
        _silence = speaks || Block.AllExecuting.Count > 0 ? 0 : _silence + Time.UnscaledDelta;
        if (speaks && !_speaks) Begin();
        else if (_speaks && _silence > Seconds) End(); // between two speakers nothing flickers
    }

    private void Begin()
    {
        _speaks = true;
        _hidHud = InGameUIController.Instance.OrNull()?.IsEnable() ?? false;
        if (_hidHud) InGameUIController.Instance!.EnableInGameUI(false, 0, Seconds);
    }

    private void End()
    {
        _speaks = false;
        if (_hidHud) InGameUIController.Instance.OrNull()?.EnableInGameUI(true, 1, Seconds);
    }

    private IEnumerator<Wait> Tell(TemplateReference story)
    {
        yield return Wait.Until(static () => Play.IsCalmFor(null, PlayMode.Lesson));
        using var _ = Play.Enter(PlayMode.Story, this);
        SceneObject? made = null;
        var isMade = false;
        story.Instantiate(null, m => (made, isMade) = (m, true));
        yield return Wait.Until(() => isMade);
        if (made?.Get<Flowchart>() is not { } flowchart) yield break;
        flowchart.ExecuteBlock("Init");
        yield return Wait.Until(() => !flowchart.Alive() || !flowchart.Blocks.Exists(static b => b.IsExecuting));
        if (made.Alive()) TemplateReference.Release(made);
    }
}
