namespace Fernhallow.Engine;

/// <summary>On or off. Shows its child "Mark" while it is on.</summary>
public sealed class Toggle() : ValueControl<bool>(false)
{
    /// <summary>Of all toggles in one set only one is on.</summary>
    public ToggleSet? Set { get; set; }
}

/// <summary>Toggles of which one is on, such as tabs.</summary>
public sealed class ToggleSet
{
    /// <summary>Lets the last one be switched off by a click.</summary>
    public bool AllowNone { get; set; }

    public Toggle? On { get; internal set; }
}
