namespace Fernhallow.Presentation;

/// <summary>What a mask does to a picture.</summary>
public enum MaskInteraction
{
    None,
    VisibleInsideMask,
    VisibleOutsideMask,
}
