namespace Fernhallow;

/// <summary>Short markers in dialogue texts, and the tags that replace them. They are replaced in the order of the list.</summary>
public static class TextTags
{
    /// <summary>A marker and its replacement. If the end marker is empty, only the start marker is replaced.</summary>
    public sealed record Tag(bool IsActive, string Start, string StartReplacement, string End, string EndReplacement);

    public static IReadOnlyList<Tag> All { get; } =
    [
        new(true, "**", "<b>", "", ""), // starts bold text
        new(true, "__", "</b>", "", ""), // ends bold text
    ];

    public static string Apply(string text)
    {
        foreach (var tag in All)
        {
            if (!tag.IsActive) continue;
            text = text.Replace(tag.Start, tag.StartReplacement);
            if (tag.End.Length > 0 && tag.EndReplacement.Length > 0) text = text.Replace(tag.End, tag.EndReplacement);
        }
        return text;
    }
}
