using System.Text.RegularExpressions;

namespace Fernhallow.Tests;

/// <summary>Everything to wear has its drawings, an icon and a price that a store understands; colours are colours.</summary>
public sealed class WardrobeRules : IContentCheck
{
    /// <summary>What hangs on the rail when nothing is worn: an icon without a drawing.</summary>
    private const string Nothing = "none";

    private static readonly string[] _sold = ["clothes", "pants", "accessories", "hair-styles", "hair-colors"];

    internal static IEnumerable<string> Tables => [.. _sold, "skin-colors", "eyes"];

    public IEnumerable<string> Faults() => [.. Drawings(), .. Prices(), .. Starts(), .. Colors(), .. Lesson()];

    private static IEnumerable<string> Drawings()
    {
        var ids = new HashSet<string>();
        foreach (var table in (string[])["clothes", "pants", "accessories", "eyes", "hair-styles"])
        {
            foreach (var row in TableFile.Read(table))
            {
                var (id, drawing) = (row.Text("id"), row.Text("drawing"));
                if (!ids.Add(id) && table != "hair-styles") yield return $"{row.Place}: another piece is called \"{id}\" too";
                if (Pictures.Find("icon-" + drawing) == null) yield return $"{row.Place}: there is no icon of \"{drawing}\"";
                if (id != Nothing && Pictures.Parts(drawing).Count == 0) yield return $"{row.Place}: there is no drawing \"{drawing}\"";
            }
        }
    }

    private static IEnumerable<string> Prices()
    {
        foreach (var table in _sold)
        {
            var rows = TableFile.Read(table);
            if (!rows.Any(static r => r.Int("buyPrice") == 0)) yield return $"{table}.csv has nothing to begin with";
            foreach (var (i, row) in rows.Index())
            {
                if (row.Int("index") != i) yield return $"{row.Place}: the index should be {i}";
                var (currency, rarity) = (row.Text("currency"), row.Text("rarity"));
                if (currency is not (nameof(CurrencyType.Coins) or nameof(CurrencyType.Gems)))
                    yield return $"{row.Place}: nobody can pay in \"{currency}\"";
                if (rarity is not ("Common" or "Rare" or "Epic" or "Legendary"))
                    yield return $"{row.Place}: there is no rarity \"{rarity}\"";
            }
        }
    }

    /// <summary>What isn't sold has to be there from the start, or nobody ever gets it.</summary>
    private static IEnumerable<string> Starts()
    {
        foreach (var table in (string[])["hair-styles", "hair-colors", "skin-colors"])
        {
            var rows = TableFile.Read(table);
            if (rows.Count(static r => r.Text("start") == "worn") != 1) yield return $"{table}.csv: one look has to be \"worn\" at the start";
            foreach (var row in rows.Where(static r => r.Find("buyPrice") != null))
            {
                if ((row.Int("buyPrice") == 0) != (row.Text("start") is "worn" or "owned"))
                    yield return $"{row.Place}: what costs nothing is \"owned\" at the start, and what has a price isn't";
            }
        }
    }

    /// <summary>The lesson about boxes opens one of each store, and nobody pays for it.</summary>
    private static IEnumerable<string> Lesson()
    {
        foreach (var boxes in TableFile.Read("wardrobe-boxes").GroupBy(static r => r.Text("kind")))
        {
            var taught = boxes.Where(static r => r.Text("isTutorialized") == "TRUE").ToArray();
            if (taught.Length == 0) yield return $"{boxes.First().Place}: the lesson has no box of the kind \"{boxes.Key}\"";
            foreach (var row in taught.Skip(1)) yield return $"{row.Place}: the lesson has another box of the kind \"{boxes.Key}\"";
            foreach (var row in taught.Where(static r => r.Text("currency") != nameof(CurrencyType.Ad)))
                yield return $"{row.Place}: the lesson's box costs {row.Text("currency")}";
        }
    }

    private static IEnumerable<string> Colors()
    {
        foreach (var (table, columns) in new Dictionary<string, string[]>
        {
            ["hair-colors"] = ["hairColor"],
            ["skin-colors"] = ["skinTone", "blushTone", "mouthTone", "tongueTone", "noseTone"],
            ["rarity-colors"] = ["backgroundColor", "baseColor", "patternColor", "basicAlphaColor"],
            ["reveal-colors"] = ["ShadowColor", "GlowColor", "baseColor", "baseColor1", "iconColor", "textColor"],
        })
        {
            foreach (var row in TableFile.Read(table))
            {
                foreach (var column in columns)
                {
                    var color = row.Text(column);
                    if (!Regex.IsMatch(color, "^#([0-9A-F]{6}|[0-9A-F]{8})$")) yield return $"{row.Place}: \"{color}\" is no colour";
                }
            }
        }
    }
}
