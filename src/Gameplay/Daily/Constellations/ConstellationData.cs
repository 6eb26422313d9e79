/*
 * Holds what a star sign's card shows, and builds it from one row of the star sign table. Read
 * derives the localisation keys and sprite names from the words in the row, so those words must
 * match the enum, the texts and the images.
 */
namespace Fernhallow;

/// <summary>Star sign with its texts, its images and its colour.</summary>
public sealed class ConstellationData : DataAsset
{
    public string NameKey { get; init; } = "";
    public string DescriptionKey { get; init; } = "";
    public Color ConstellationColor { get; init; } = Color.White;

    /// <summary>Small symbol beside the star sign's name.</summary>
    public Sprite? IconEmoji { get; init; }

    public Sprite? ConstellationArt { get; init; }

    /// <summary>Icon of the sign's element.</summary>
    public Sprite? IconConstellation { get; init; }

    public Sprite? MaterialIcon { get; init; }
    public string MaterialKey { get; init; } = "";
    public string ElementKey { get; init; } = "";

    internal static ConstellationMapping Read(TableRow row)
    {
        var (sign, element, material) = (row.Text("sign"), row.Text("element"), row.Text("material"));
        // An element "Fire" gives the key ELEMENT_FIRE and the sprite stars-fire. The invariant
        // case rules keep these names the same in every device language. Signs, elements and
        // materials share the prefix "stars-", so their words must differ.
        return new ConstellationMapping(row.EnumValue<ConstellationTypes>("sign"), new ConstellationData
        {
            Name = sign,
            NameKey = "SIGN_" + sign.ToUpperInvariant(),
            DescriptionKey = $"SIGN_{sign.ToUpperInvariant()}_ABOUT",
            ConstellationColor = row.Hex("color"),
            IconEmoji = Sprites.Get("stars-mark-" + sign.ToLowerInvariant()),
            ConstellationArt = Sprites.Get("stars-" + sign.ToLowerInvariant()),
            IconConstellation = Sprites.Get("stars-" + element.ToLowerInvariant()),
            MaterialIcon = Sprites.Get("stars-" + material.ToLowerInvariant()),
            MaterialKey = "MATERIAL_" + material.ToUpperInvariant(),
            ElementKey = "ELEMENT_" + element.ToUpperInvariant(),
        });
    }
}
