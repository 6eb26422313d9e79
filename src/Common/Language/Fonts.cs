namespace Fernhallow;

/// <summary>The text styles of the game's font.</summary>
public static class Fonts
{
    /// <summary>Dark letters, for text on a light panel.</summary>
    public static TextStyle Paper { get; } = new() { Color = Color.Hex("#5A3428") };

    /// <summary>White letters with a warm outline, for headings and for numbers on a coloured background.</summary>
    public static TextStyle Heading { get; } = new()
    { Color = Color.White, Outline = Color.Hex("#4A2B22"), OutlineWidth = 0.2f, OutlineDrop = 0.05f };

    /// <summary>Faint letters, for controls that can't be used.</summary>
    public static TextStyle Disabled { get; } = new() { Color = Color.Hex("#7A6E60") };

    internal static void Register()
    {
        Resources.Register("Fonts/OpenSans/OpenSans", () => new FontAsset { Name = "OpenSans" });
        Resources.Register("Fonts/OpenSans/MaterialPack", () => new FontMaterialPack
        {
            Name = "MaterialPack",
            materials = [new FontMaterial("Paper", Paper), new FontMaterial("Heading", Heading), new FontMaterial("Disabled", Disabled)],
        });
    }
}
