using System.Text.RegularExpressions;

namespace Fernhallow;

/// <summary>Derives the resource paths of a font and its styles from the font file that a <see cref="LanguageDefinition"/> names.</summary>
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
