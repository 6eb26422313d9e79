/*
 * Derives the folder and the project path of a resource once, at construction. The derived class
 * first fills a format string, independently of the player's culture.
 */
using System.Globalization;

namespace Fernhallow;

public class ResourcesFolderPath(string pathInResources)
{
    public readonly string FolderName = Path.GetDirectoryName(pathInResources) ?? "";
    public readonly string PathInResources = pathInResources;
    public readonly string FullPath = "Assets/Resources/" + pathInResources;
}

public sealed class ResourcesFolderPathFormat(string pathInResourcesFormat, params object[] args)
    : ResourcesFolderPath(string.Format(CultureInfo.InvariantCulture, pathInResourcesFormat, args));
