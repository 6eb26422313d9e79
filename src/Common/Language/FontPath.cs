using System.Text.RegularExpressions;

namespace Fernhallow;

/// <summary>Turns the font file named in a language's definition into the paths of its assets.</summary>
internal static partial class FontPath
{
    internal static string OfFont(string file) => AnyFile().Match(file).Groups[1].Value;

    internal static string OfMaterials(string file) =>
        AssetFolder().Match(file) is { Success: true } match ? match.Groups[1].Value + "MaterialPack" : "";

    [GeneratedRegex(@"Resources\/(.*)\.")]
    private static partial Regex AnyFile();

    [GeneratedRegex(@"Resources\/(.*\/).*\.asset")]
    private static partial Regex AssetFolder();
}
