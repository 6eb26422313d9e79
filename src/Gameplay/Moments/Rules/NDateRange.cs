using System.Text.RegularExpressions;

namespace Fernhallow;

/// <summary>Range between two dates. The default range has no limits.</summary>
public sealed partial record NDateRange(DateTime startDate, DateTime endDate)
{
    public static NDateRange Default { get; } = new(DateTime.MinValue, DateTime.MaxValue);

    /// <summary>Reads a range from a text. A text in another format gives the range without limits.</summary>
    public static NDateRange FromString(string text) =>
        Form().Match(text) is { Success: true } found
        && NumberText.TryReadDate(found.Groups[1].Value, out var start) && NumberText.TryReadDate(found.Groups[2].Value, out var end)
            ? new NDateRange(start, end)
            : Default;

    public bool Contains(DateTime time) => time >= startDate && time <= endDate;

    public override string ToString() => $"start: {NumberText.Of(startDate)}, end: {NumberText.Of(endDate)}";

    [GeneratedRegex("start: (.*), end: (.*)")]
    private static partial Regex Form();
}
