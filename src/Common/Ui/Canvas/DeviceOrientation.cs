namespace Fernhallow;

/// <summary>The orientation for which a screen was designed. The game's window may have another shape.</summary>
public enum DeviceOrientation
{
    Portrait,
    Landscape,
}
