/*
 * Groups the published files by the package they came from, for Licences to check and describe.
 * Read splits the list into folders and files, finds the origin of each file, and creates a
 * Package when its first file turns up. Files without an origin are either reported in the
 * caller's error list or skipped, depending on IsThirdParty.
 */
namespace Fernhallow.Tools;

internal sealed record PublishedFile(string Name, string Source);

/// <summary>Finds the package from which each published file was taken. The game's own files belong to no package.</summary>
internal static class PackageReader
{
    private const string Runtime = "Microsoft.NETCore.App.Runtime.";

    internal static IEnumerable<Package> Read(string list, List<string> errors)
    {
        var lines = File.ReadAllLines(list).Select(static l => l.Split('|')).ToLookup(static l => l.Length == 4);
        var folders = lines[false].Select(static l => l[0]).Where(static f => f != "").Select(Path.GetFullPath).ToList();
        var runtime = lines[true].Select(static l => l[2..]).FirstOrDefault(static p => p[0].StartsWith(Runtime, StringComparison.Ordinal));
        var packages = new Dictionary<string, Package>(StringComparer.OrdinalIgnoreCase);
        foreach (var line in lines[true])
        {
            var file = new PublishedFile(line[0].Split('/', '\\')[^1], line[1]);
            // The game's program file is a renamed file of the .NET runtime. The package of that file may lack the licence, so the
            // runtime's package is used.
            var isStarter = Path.GetFileNameWithoutExtension(file.Source) == "apphost";
            // The program file may be called Fernhallow.exe, so without the first condition it
            // would be skipped as one of the game's own.
            if (!isStarter && file.Name.StartsWith("Fernhallow.", StringComparison.Ordinal)) continue;
            // A package named in the list wins. If that field is empty, the path of the source has
            // to show it.
            var origin = isStarter ? runtime : line[2] != "" ? line[2..] : FindPackage(file.Source, folders);
            if (origin is null)
            {
                if (IsThirdParty(file.Name)) errors.Add(
                    $"{file.Name} belongs to no package, so its licence is unknown. Use the file of a package instead.");
                continue;
            }
            var place = string.Join('/', origin);
            if (!packages.TryGetValue(place, out var package))
            {
                // The lookup uses lower case, which matters where file names are case-sensitive.
                // The dictionary ignores case, so two spellings share one Package.
                var folder = folders.Select(f => Path.Combine(f, place.ToLowerInvariant())).FirstOrDefault(Directory.Exists);
                if (folder is null)
                {
                    errors.Add($"{file.Name}: the package {place} is in none of the package folders.");
                    continue;
                }
                packages.Add(place, package = new Package(folder));
            }
            package.Files.Add(file);
        }
        return packages.Values.OrderBy(static p => p.Name, StringComparer.OrdinalIgnoreCase);
    }

    /// <summary>
    /// Expects sources under folder/package/version. A path that is still rooted, as on another
    /// Windows drive, or starts with ".." lies outside that folder.
    /// </summary>
    private static string[]? FindPackage(string source, List<string> folders) => folders.Select(f => Path.GetRelativePath(f, source))
        .Where(static p => !Path.IsPathRooted(p) && !p.StartsWith("..", StringComparison.Ordinal))
        .Select(static p => p.Split('/', '\\')[..2]).FirstOrDefault();

    internal static bool IsThirdParty(string file) =>
        Path.GetExtension(file).ToLowerInvariant() is ".dll" or ".exe" or ".so" or ".dylib" or ".ttf" or ".otf" or ".ttc";
}
