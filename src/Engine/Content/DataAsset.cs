namespace Fernhallow.Engine;

/// <summary>Authored data that is loaded by its path. All users share the same object, which is never saved.</summary>
public abstract class DataAsset
{
    /// <summary>Last part of the path from which the asset was loaded.</summary>
    public string Name { get; set; } = "";

    public override string ToString() => Name;
}
