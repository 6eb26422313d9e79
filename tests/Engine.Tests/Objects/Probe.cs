/*
 * Turns each hook call into a line such as "a started" in a list that several probes can share,
 * which shows their order across objects. Record adds the line first and then runs the callback of
 * the test. TakeEvents hands out the lines and empties the list.
 */
namespace Fernhallow.Engine.Tests;

/// <summary>A component that records the calls of its hooks. With <see cref="HookCalled"/>, a test can run code in each of them.</summary>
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

    internal static string TakeEvents(List<string> events)
    {
        var text = string.Join(", ", events);
        events.Clear();
        return text;
    }

    private void Record(string hook)
    {
        // The line is added before the callback, so it stays even if the callback throws, and
        // events caused by the callback come after it.
        Events.Add($"{Owner.Name} {hook}");
        HookCalled?.Invoke(hook);
    }
}
