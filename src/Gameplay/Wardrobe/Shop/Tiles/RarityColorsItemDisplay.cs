/*
 * Turns each row of a colour table into a record and offers the records as one asset, registered
 * under the name of its type. Register has to run before Colors is read, because Colors loads by
 * that name and only silences the null warning. A colour is then reached through a record in
 * states, whose Of method maps a ColorType to one of its four colours.
 */
namespace Fernhallow;

/// <summary>Selects one of the colours of a rarity.</summary>
public enum ColorType
{
    BackgroundColor,
    BaseColor,
    PatternColor,
    BasicAlphaColor,
}

/// <summary>Colours of one rarity.</summary>
public sealed record RarityColorsConfig(
    string rarityName, Rarity rarity, Color backgroundColor, Color baseColor, Color patternColor, Color basicAlphaColor)
{
    /// <summary>
    /// A number outside the enum gives white instead of an exception.
    /// </summary>
    public Color Of(ColorType type) => type switch
    {
        ColorType.BackgroundColor => backgroundColor,
        ColorType.BaseColor => baseColor,
        ColorType.PatternColor => patternColor,
        ColorType.BasicAlphaColor => basicAlphaColor,
        _ => Color.White,
    };
}

/// <summary>Colours of all rarities for the tiles, from the table "rarity-colors".</summary>
public sealed class RarityColorsItemDisplay : DataAsset
{
    public IReadOnlyList<RarityColorsConfig> states { get; init; } = [];

    internal static RarityColorsItemDisplay Colors => Resources.Load<RarityColorsItemDisplay>(nameof(RarityColorsItemDisplay))!;

    internal static void Register() => Resources.Register(nameof(RarityColorsItemDisplay), static () => new RarityColorsItemDisplay
    {
        states =
        [
            .. TableFile.Read("rarity-colors").Select(static row => new RarityColorsConfig(
                row.Text("rarity"), row.EnumValue<Rarity>("rarity"),
                row.Hex("backgroundColor"), row.Hex("baseColor"), row.Hex("patternColor"), row.Hex("basicAlphaColor"))),
        ],
    });
}
