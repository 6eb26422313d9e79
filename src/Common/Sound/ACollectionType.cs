namespace Fernhallow;

/// <summary>Names of sound collections. Only obsolete methods use them.</summary>
public enum ACollectionType
{
    Miaus,
    SFX,
}
