namespace Fernhallow.Engine;

/// <summary>Source from which <see cref="Resources"/> loads assets, such as <see cref="AtlasSource"/>.</summary>
public interface IResourceSource
{
    /// <summary>Returns an asset, or null if this source has none of this type under the path.</summary>
    object? Load(string path, Type type);

    IEnumerable<string> List(string folder, Type type);
}
