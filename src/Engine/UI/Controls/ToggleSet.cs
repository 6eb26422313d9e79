namespace Fernhallow.Engine;

/// <summary>Toggles of which one is on, such as tabs.</summary>
public sealed class ToggleSet
{
    /// <summary>Lets the last one be switched off by a click.</summary>
    public bool AllowNone { get; set; }

    public Toggle? On { get; internal set; }
}
