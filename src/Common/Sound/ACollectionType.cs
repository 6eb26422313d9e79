namespace Fernhallow;

/// <summary>Names of collections of sounds. Only calls that name their successor ask for them.</summary>
public enum ACollectionType
{
    Miaus,
    SFX,
}
