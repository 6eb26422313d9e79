namespace Fernhallow;

/// <summary>How a screen was composed, whatever the shape of the window.</summary>
public enum DeviceOrientation
{
    Portrait,
    Landscape,
}
