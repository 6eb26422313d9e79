namespace Fernhallow.Engine;

/// <summary>Source from which <see cref="Resources"/> loads assets, such as <see cref="AtlasSource"/>.</summary>
public interface IResourceSource
{
    /// <summary>Returns the asset with this path and type, or null if this source doesn't have it.</summary>
    object? Load(string path, Type type);

    IEnumerable<string> List(string folder, Type type);
}
