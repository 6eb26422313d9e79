namespace Fernhallow;

/// <summary>A game in the list of <see cref="CrossPromotionState"/>.</summary>
public sealed class ZeltGame
{
    public int pk { get; init; }
    public int order { get; init; }

    /// <summary>0 if the game isn't advertised, 1 if it is, and 2 if it has priority.</summary>
    public int cross_promotion { get; init; }

    public string name { get; init; } = "";
    public string slug { get; init; } = "";
    public string colorBG { get; init; } = "";
    public string colorFG { get; init; } = "";
    public string logo { get; init; } = "";
    public string storeIcon { get; init; } = "";
    public string socialImage { get; init; } = "";
    public string crossPromo { get; init; } = "";
    public string intersitial { get; init; } = "";
    public string description { get; init; } = "";
    public string androidLink { get; init; } = "";
    public string iOSLink { get; init; } = "";

    public Color ColorBG() => Read(colorBG);

    public Color ColorFG() => Read(colorFG);

    /// <summary>Reads a colour, which is a name or three to eight hexadecimal digits, as on web pages.</summary>
    private static Color Read(string text)
    {
        if (System.Drawing.Color.FromName(text) is { IsKnownColor: true, IsSystemColor: false } known)
            return new Color(known.R / 255f, known.G / 255f, known.B / 255f, known.A / 255f);
        var digits = text.TrimStart('#');
        try
        {
            return Color.Hex(digits.Length is 3 or 4 ? string.Concat(digits.Select(static d => new string(d, 2))) : digits);
        }
        catch (Exception exception) when (exception is FormatException or ArgumentException)
        {
            return Color.Black;
        }
    }
}

public sealed class ZeltGames
{
    public IReadOnlyList<ZeltGame>? games { get; init; }
}
