namespace Fernhallow;

/// <summary>Names an asset by its path, to be loaded when it is needed.</summary>
public sealed record AddressableReference(string Key)
{
    public bool HasKey => Key.Length > 0;
}
