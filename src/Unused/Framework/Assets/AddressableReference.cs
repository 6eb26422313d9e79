namespace Fernhallow;

/// <summary>Path of an asset that is loaded when it is needed.</summary>
public sealed record AddressableReference(string Key)
{
    public bool HasKey => Key.Length > 0;
}
