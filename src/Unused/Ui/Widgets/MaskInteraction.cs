namespace Fernhallow;

/// <summary>How a mask changes the visible part of a sprite.</summary>
public enum MaskInteraction
{
    None,
    VisibleInsideMask,
    VisibleOutsideMask,
}
