namespace Fernhallow;

/// <summary>The ways in which one font is drawn: on paper, as a heading, as a number on colour.</summary>
public sealed class FontMaterialPack : DataAsset
{
    public FontMaterial[] materials = [];

    /// <summary>The variant, or the first when there is no such one.</summary>
    public FontMaterial? GetMaterial(int index) =>
        materials.Length == 0 ? null : materials[index >= 0 && index < materials.Length ? index : 0];

    public int GetMaterialIndex(string matFinalName) =>
        Math.Max(0, Array.FindIndex(materials, m => m.Name.Contains(matFinalName, StringComparison.Ordinal)));
}

public sealed record FontMaterial(string Name, TextStyle Style);

/// <summary>A font by name. The letters themselves come from the engine, which knows the fonts of every script.</summary>
public sealed class FontAsset : DataAsset
{
    /// <summary>False for a letter that comes from the player's system.</summary>
    public bool HasCharacter(System.Text.Rune letter) => GameFont.Has(letter);
}
