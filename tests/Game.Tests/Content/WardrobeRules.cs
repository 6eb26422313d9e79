namespace Fernhallow.Tests;

/// <summary>Checks that all clothes have a drawing, and that the player has something to wear at the start.</summary>
public sealed class WardrobeRules : IContentCheck
{
    /// <summary>Id of the table row that stands for "no clothes". This row has an icon but no drawing.</summary>
    private const string Nothing = "none";

    /// <summary>If red, green and blue of a look are all below this value, the lines of the drawings disappear.</summary>
    private const float Dark = 0.6f;

    public IEnumerable<string> FindErrors() => [.. Pieces(), .. Starts(), .. DarkLooks(), .. CheckBoxTutorial()];

    private static IEnumerable<string> Pieces()
    {
        foreach (var table in (string[])["clothes", "pants", "accessories", "eyes"])
        {
            var rows = TableFile.Read(table);
            foreach (var row in rows)
            {
                var (id, drawing) = (row.Text("id"), row.Text("drawing"));
                if (id != Nothing
                    && Sprites.Parts(drawing).Count == 0) yield return $"{row.SourceLocation}: there is no drawing \"{drawing}\"";
                if (row.Find("present") == "" && row.Int("buyPrice") == 0 && row.Text("rarity") != nameof(Rarity.Common))
                    yield return $"{row.SourceLocation}: it is free, so every player has it from the start, unless \"present\" is TRUE";
            }
            if (rows[0].Find("buyPrice") != null && rows.All(static r => r.Int("buyPrice") > 0))
                yield return $"{table}.csv has no free piece for the start";
        }
    }

    /// <summary>Checks that looks without a price belong to the player from the start, as there is no other way to get them.</summary>
    private static IEnumerable<string> Starts()
    {
        foreach (var table in (string[])["hair-styles", "hair-colors", "skin-colors"])
        {
            var rows = TableFile.Read(table);
            if (rows.Count(static r =>
                r.Text("start") == "worn") != 1) yield return $"{table}.csv: one look has to be \"worn\" at the start";
            foreach (var row in rows.Where(static r => r.Find("buyPrice") != null))
            {
                if ((row.Int("buyPrice") == 0) != (row.Text("start") is "worn" or "owned"))
                    yield return $"{row.SourceLocation}: start: it must be \"worn\" or \"owned\" if it is free, and empty otherwise";
            }
        }
    }

    private static IEnumerable<string> DarkLooks()
    {
        foreach (var (table, tone, lines) in ((string, string, string)[])[
            ("hair-colors", "hairColor", "shine"), ("skin-colors", "skinTone", "lineTone")])
        {
            foreach (var row in TableFile.Read(table))
            {
                var color = row.Hex(tone);
                if (Math.Max(color.R, Math.Max(color.G, color.B)) < Dark && row.Text(lines).Length == 0)
                    yield return $"{row.SourceLocation}: {tone} is so dark that it needs a colour in \"{lines}\"";
            }
        }
    }

    /// <summary>Checks the tutorial about boxes, which opens one free box of each kind.</summary>
    private static IEnumerable<string> CheckBoxTutorial()
    {
        foreach (var boxes in TableFile.Read("wardrobe-boxes").GroupBy(static r => r.Text("kind")))
        {
            var tutorialBoxes = boxes.Where(static r => r.Text("isTutorialized") == "TRUE").ToArray();
            if (tutorialBoxes.Length == 0) yield return $"{boxes.First().SourceLocation}: the tutorial has no box of kind \"{boxes.Key}\"";
            foreach (
                var row in tutorialBoxes.Skip(
                1)) yield return $"{row.SourceLocation}: the tutorial already has a box of kind \"{boxes.Key}\"";
            foreach (var row in tutorialBoxes.Where(static r => r.Text("currency") != nameof(CurrencyType.Ad)))
                yield return $"{row.SourceLocation}: the box in the tutorial must be paid with an ad, not with {row.Text("currency")}";
        }
    }
}
