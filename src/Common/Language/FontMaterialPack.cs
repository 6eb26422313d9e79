namespace Fernhallow;

/// <summary>The text styles of one font, such as those for panels and for headings.</summary>
public sealed class FontMaterialPack : DataAsset
{
    public FontMaterial[] materials = [];

    /// <summary>The style at this index, or the first one if there is none at this index. Null if the font has no styles.</summary>
    public FontMaterial? GetMaterial(int index) =>
        materials.Length == 0 ? null : materials[index >= 0 && index < materials.Length ? index : 0];

    public int GetMaterialIndex(string matFinalName) =>
        Math.Max(0, Array.FindIndex(materials, m => m.Name.Contains(matFinalName, StringComparison.Ordinal)));
}

public sealed record FontMaterial(string Name, TextStyle Style);

/// <summary>
/// A font that languages refer to by name. The letters themselves are drawn by the engine, which has fonts for every script.
/// </summary>
public sealed class FontAsset : DataAsset
{
    /// <summary>Whether the game's own font has this letter. All other letters come from fonts of the player's system.</summary>
    public bool HasCharacter(System.Text.Rune letter) => GameFont.Has(letter);
}
