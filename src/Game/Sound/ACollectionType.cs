namespace Fernhallow.Presentation;

/// <summary>Names of the older collections of sounds.</summary>
public enum ACollectionType
{
    Miaus,
    SFX,
}
