namespace Fernhallow.Tools;

/// <summary>Collects the texts of all licences. Works under the same text share one copy of it.</summary>
internal sealed class LicenceTexts
{
    private sealed record Text(string Title, string Body)
    {
        internal SortedSet<string> Works { get; } = new(StringComparer.OrdinalIgnoreCase);

        /// <summary>Copyright holders of works that name a common licence but don't contain its text.</summary>
        internal List<string> Holders { get; } = [];
    }

    private static readonly string _separator = new('=', Lines.Width);
    private readonly List<Text> _all = [];

    /// <summary>The common licences that apply to an expression such as "MIT AND Zlib". Empty if one of them isn't known.</summary>
    internal static IReadOnlyList<string> FindCommonLicences(string expression) => expression.Split(" OR ")
        .Select(static choice => choice.Split(" AND ")).FirstOrDefault(static names => names.All(static n => Common(n) is not null)) ?? [];

    /// <summary>Whether this text was read and accepted before. A package may contain any terms.</summary>
    internal static bool IsKnownText(string text) => typeof(LicenceTexts).Assembly.GetManifestResourceNames().Any(n => Common(n) == text);

    internal string Add(string title, string body, string work, string? holder = null)
    {
        var text = _all.Find(t => t.Body == body);
        if (text is null) _all.Add(text = new Text(title, body));
        text.Works.Add(work);
        if (holder is not null && !text.Holders.Contains(holder)) text.Holders.Add(holder);
        return $"text {_all.IndexOf(text) + 1}";
    }

    internal string AddCommon(string expression, string work, string holder) => $"{expression}, " + string.Join(" and ",
        FindCommonLicences(expression).Select(n => Add(n, Common(n)!, work, holder)));

    private static string? Common(string name)
    {
        using var text = typeof(LicenceTexts).Assembly.GetManifestResourceStream(name);
        return text is null ? null : Package.Normalize(new StreamReader(text).ReadToEnd());
    }

    public override string ToString() => string.Join("\n\n", _all.Select(static (text, i) => string.Join('\n',
    [
        _separator, $"Text {i + 1}: {text.Title}", Lines.Wrap(string.Join(", ", text.Works), ""), _separator, "",
        .. text.Holders.Select(static h => Lines.Wrap(h, "")), .. text.Holders.Count > 0 ? [""] : Array.Empty<string>(),
        text.Body, "",
    ])));
}
