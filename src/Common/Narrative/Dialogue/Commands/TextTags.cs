namespace Fernhallow;

/// <summary>Signs that writers use for what would be long to write, in their order.</summary>
public static class TextTags
{
    /// <summary>An end without a sign stands for nothing.</summary>
    public sealed record Tag(bool IsActive, string Start, string StartReplacement, string End, string EndReplacement);

    public static IReadOnlyList<Tag> All { get; } =
    [
        new(true, "**", "<b>", "", ""), // a lone pair of stars begins …
        new(true, "__", "</b>", "", ""), // … and a lone pair of lines ends what is said louder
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
