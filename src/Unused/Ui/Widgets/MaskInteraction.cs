namespace Fernhallow;

/// <summary>What a mask does to a picture.</summary>
public enum MaskInteraction
{
    None,
    VisibleInsideMask,
    VisibleOutsideMask,
}
