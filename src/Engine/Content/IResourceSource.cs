namespace Fernhallow.Engine;

/// <summary>A place where <see cref="Resources"/> finds assets, such as the folder of JSON assets.</summary>
public interface IResourceSource
{
    /// <summary>The asset, or null when this source has none of that type under the path.</summary>
    object? Load(string path, Type type);

    IEnumerable<string> List(string folder, Type type);
}
