namespace Fernhallow.Engine.Tests;

/// <summary>A component whose hooks a test fills in and whose calls it can read.</summary>
internal sealed class Probe : Component
{
    internal List<string> Story { get; init; } = [];
    internal Action<string>? Also { get; set; }

    protected override void OnCreated() => Tell("created");
    protected override void OnEnabled() => Tell("enabled");
    protected override void OnStarted() => Tell("started");
    protected override void OnFrame() => Tell("frame");
    protected override void OnLateFrame() => Tell("late");
    protected override void OnFixedStep() => Tell("fixed");
    protected override void OnDisabled() => Tell("disabled");
    protected override void OnDestroyed() => Tell("destroyed");
    protected override void OnQuit() => Tell("quit");
    protected override void OnPause(bool paused) => Tell(paused ? "paused" : "resumed");
    protected override void OnFocus(bool gained) => Tell(gained ? "focused" : "unfocused");

    internal static string Read(List<string> story)
    {
        var told = string.Join(", ", story);
        story.Clear();
        return told;
    }

    private void Tell(string what)
    {
        Story.Add($"{Owner.Name} {what}");
        Also?.Invoke(what);
    }
}
