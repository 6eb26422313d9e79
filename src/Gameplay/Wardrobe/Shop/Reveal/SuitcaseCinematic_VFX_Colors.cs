/*
 * Describes one set of effect colours and reads it from a table row. Of takes the drawing from the
 * column "drawing" and each colour from the column that has the name of its property. The second
 * record adds the name under which SuitcaseColorsAndTextures finds the set.
 */
namespace Fernhallow;

/// <summary>Colours of the effects while a suitcase opens.</summary>
public sealed record SuitcaseCinematic_VFX_Colors
{
    /// <summary>Name of the suitcase's drawing.</summary>
    public string Texture { get; init; } = "box-coins";
    public Color ShadowColor { get; init; } = Color.Hex("#1A68B0");
    public Color InitialGlowColor { get; init; } = Color.Hex("#A2EFFF");
    public Color GlowColor { get; init; } = Color.Hex("#DCF9FF");
    public Color Wave2Color { get; init; } = Color.Hex("#A2EFFF");
    public Color WaveColor { get; init; } = Color.Hex("#A2EFFF");
    public Color RaylightColor { get; init; } = Color.Hex("#A2EFFF");
    public Color RayLightsColor { get; init; } = Color.Hex("#DFF9FF");
    public Color AnticipationColor { get; init; } = Color.Hex("#12F0FF");
    public Color ExplosionColor { get; init; } = Color.Hex("#12F0FF");
    public Color SuitcaseOutlineColor { get; init; } = Color.Hex("#00428E");

    /// <summary>
    /// Each property is assigned here, so the defaults above count only for objects created without
    /// a row. A new colour needs its own line in this initializer, or it keeps its default whatever
    /// the table contains.
    /// </summary>
    internal static SuitcaseCinematic_VFX_Colors Of(TableRow row)
    {
        return new SuitcaseCinematic_VFX_Colors
        {
            Texture = row.Text("drawing"),
            ShadowColor = At(nameof(ShadowColor)),
            InitialGlowColor = At(nameof(InitialGlowColor)),
            GlowColor = At(nameof(GlowColor)),
            Wave2Color = At(nameof(Wave2Color)),
            WaveColor = At(nameof(WaveColor)),
            RaylightColor = At(nameof(RaylightColor)),
            RayLightsColor = At(nameof(RayLightsColor)),
            AnticipationColor = At(nameof(AnticipationColor)),
            ExplosionColor = At(nameof(ExplosionColor)),
            SuitcaseOutlineColor = At(nameof(SuitcaseOutlineColor)),
        };

        // The callers pass nameof, so GlowColor is read from the column "GlowColor". Renaming a
        // property changes the column that is asked for, and the table has to follow.
        Color At(string column) => row.Hex(column);
    }
}

/// <summary>Set of colours with its name: "Basic", "Premium" or "Gift".</summary>
public sealed record ScriptablesSuitcaseCinematicVFXColors(string name, SuitcaseCinematic_VFX_Colors colors);
