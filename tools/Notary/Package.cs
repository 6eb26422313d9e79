using System.Text;
using System.Text.RegularExpressions;
using System.Xml.Linq;

namespace Fernhallow.Tools;

/// <summary>A package with published files, and what the package says about its licence.</summary>
internal sealed partial class Package
{
    private static readonly UTF8Encoding _strict = new(false, throwOnInvalidBytes: true);
    private readonly List<XElement> _facts;

    internal Package(string folder)
    {
        var description = XDocument.Load(Directory.GetFiles(folder, "*.nuspec").Single());
        _facts = [.. description.Root!.Elements().First(static e => e.Name.LocalName == "metadata").Elements()];
        Name = $"{Fact("id")} {Fact("version")}";
        var texts = Directory.EnumerateFiles(folder, "*", SearchOption.AllDirectories)
            .Select(f => Path.GetRelativePath(folder, f).Replace('\\', '/')).Where(static f => TextName().IsMatch(f))
            .Order(StringComparer.OrdinalIgnoreCase).ToLookup(static f => NoticesName().IsMatch(f), f => Read(Path.Combine(folder, f)));
        (Texts, Notices) = ([.. texts[false].Distinct()], [.. texts[true].Distinct()]);
    }

    internal string Id => Fact("id");

    internal string Name { get; }

    /// <summary>
    /// Copyright holder of the package. If the field "copyright" is empty or contains a licence instead, the field "authors" is used.
    /// </summary>
    internal string Holder
    {
        get
        {
            var holder = Fact("copyright");
            if (holder == "" || holder.Contains("licen", StringComparison.OrdinalIgnoreCase)) holder = Fact("authors");
            return CopyrightSign().IsMatch(holder) ? holder : "Copyright " + holder;
        }
    }

    /// <summary>
    /// Name of the package's licence, such as MIT. Empty if the package names no licence. A web address doesn't count as a name, because
    /// its text may change.
    /// </summary>
    internal string Licence =>
        _facts.Exists(static f => f.Name.LocalName == "license" && f.Attribute("type")?.Value == "expression") ? Fact("license") : "";

    /// <summary>Texts of the package's licence, if the package contains them.</summary>
    internal IReadOnlyList<string> Texts { get; }

    /// <summary>The package's notices about works by others.</summary>
    internal IReadOnlyList<string> Notices { get; }

    internal List<PublishedFile> Files { get; } = [];

    /// <summary>A field of the package's description, in one line.</summary>
    private string Fact(string name) => Whitespace().Replace(_facts.Find(f => f.Name.LocalName == name)?.Value.Trim() ?? "", " ");

    [GeneratedRegex(@"\s+")]
    private static partial Regex Whitespace();

    [GeneratedRegex(
        """
        ^(?!.*\.(dll|exe|so|dylib|xml|json|cs|html?|rtf|pdf|png)$)
        (.*/)?((licen[sc]es?|copying|copyrights?|unlicense|ofl|notices?)(?![a-z])|third.?party)
        """, RegexOptions.IgnoreCase | RegexOptions.IgnorePatternWhitespace)]
    private static partial Regex TextName();

    [GeneratedRegex(@"notice|third.?party", RegexOptions.IgnoreCase)]
    private static partial Regex NoticesName();

    [GeneratedRegex(@"copyright|©|\(c\)", RegexOptions.IgnoreCase)]
    private static partial Regex CopyrightSign();

    /// <summary>Reads a text and unifies its line endings, because the packages for each system have different ones.</summary>
    private static string Read(string file)
    {
        var bytes = File.ReadAllBytes(file);
        string text;
        try
        {
            using var reader = new StreamReader(new MemoryStream(bytes), _strict);
            text = reader.ReadToEnd();
        }
        catch (DecoderFallbackException)
        {
            text = Encoding.Latin1.GetString(bytes);
        }
        return Normalize(text);
    }

    internal static string Normalize(string text) =>
        string.Join('\n', text.ReplaceLineEndings("\n").Split('\n').Select(static l => l.TrimEnd())).Trim('\n');
}
