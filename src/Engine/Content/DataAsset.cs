namespace Fernhallow.Engine;

/// <summary>An authored record loaded by path. Shared by identity and never written back.</summary>
public abstract class DataAsset
{
    /// <summary>Last part of the path it was loaded from.</summary>
    public string Name { get; set; } = "";

    public override string ToString() => Name;
}
