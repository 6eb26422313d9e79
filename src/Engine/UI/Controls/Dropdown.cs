namespace Fernhallow.Engine;

/// <summary>One of several texts, by index. Shows it in its child "Label" and opens a list when it is clicked.</summary>
public sealed class Dropdown() : ValueControl<int>(0)
{
    public IReadOnlyList<string> Options { get; set; } = [];

    public bool IsOpen { get; private set; }

    public void Open() => IsOpen = true;

    public void Close() => IsOpen = false;
}
