namespace Fernhallow.Engine.Tests;

/// <summary>A component whose hooks a test fills in and whose calls it can read.</summary>
internal sealed class Probe : Component
{
    internal List<string> Events { get; init; } = [];
    internal Action<string>? HookCalled { get; set; }

    protected override void OnCreated() => Record("created");
    protected override void OnEnabled() => Record("enabled");
    protected override void OnStarted() => Record("started");
    protected override void OnFrame() => Record("frame");
    protected override void OnLateFrame() => Record("late");
    protected override void OnFixedStep() => Record("fixed");
    protected override void OnDisabled() => Record("disabled");
    protected override void OnDestroyed() => Record("destroyed");
    protected override void OnQuit() => Record("quit");
    protected override void OnPause(bool paused) => Record(paused ? "paused" : "resumed");
    protected override void OnFocus(bool gained) => Record(gained ? "focused" : "unfocused");

    internal static string TakeEvents(List<string> story)
    {
        var told = string.Join(", ", story);
        story.Clear();
        return told;
    }

    private void Record(string what)
    {
        Events.Add($"{Owner.Name} {what}");
        HookCalled?.Invoke(what);
    }
}
