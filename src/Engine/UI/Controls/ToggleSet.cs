namespace Fernhallow.Engine;

/// <summary>Several toggles of which only one is on, such as tabs.</summary>
public sealed class ToggleSet
{
    /// <summary>Whether a click can switch off the toggle that is on.</summary>
    public bool AllowNone { get; set; }

    public Toggle? On { get; internal set; }
}
