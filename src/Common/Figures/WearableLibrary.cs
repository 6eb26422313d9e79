namespace Fernhallow;

/// <summary>
/// Sorts the groups of a wearable drawing into a <see cref="SpriteLibrary"/>, by the categories in which figures are dressed. If a category
/// has several groups, all but the first get names such as "Body_Clothes2/coat".
/// </summary>
internal static class WearableLibrary
{
    internal const string BackHair = "Hair_Back_1";
    internal const string TopHair = "Hair_Top_1";

    private static readonly Kind[] _kinds =
    [
        new("shirt", nameof(ClothesCategoryType.Body_Clothes2),
            ("arm-l", nameof(ClothesCategoryType.L_Arm_Clothes1)), ("arm-r", nameof(ClothesCategoryType.R_Arm_Clothes1))),
        new("pants", nameof(ClothesCategoryType.Pants_Clothes1),
            ("leg-l", nameof(ClothesCategoryType.L_Leg_Clothes1)), ("leg-r", nameof(ClothesCategoryType.R_Leg_Clothes1))),
        new("head", nameof(ClothesCategoryType.Head_Accesory1)),
        new("eyes", nameof(ClothesCategoryType.Eyes1)),
        new("hair", nameof(HairStyleCategoryType.Hair_Tp_1), ("hair-back", BackHair), ("hair-top", TopHair)),
    ];

    /// <summary>Returns the kind of a drawing: "shirt" for "clothes-shirt-knit", "hair" for "hair-bob".</summary>
    internal static string KindOf(string drawing) => drawing.Split('-') is ["clothes", var kind, ..] ? kind : drawing.Split('-')[0];

    /// <summary>Returns the kind of clothes that covers a category.</summary>
    internal static string KindOf(ClothesCategoryType category) =>
        Array.Find(_kinds, k => k.Categories.Contains(category.ToString()))!.Name;

    /// <summary>Returns the last part of a drawing's name: "knit" for "clothes-shirt-knit".</summary>
    internal static string LabelOf(string drawing)
    {
        var kind = KindOf(drawing) + "-";
        return drawing.IndexOf(kind, StringComparison.Ordinal) is >= 0 and var at ? drawing[(at + kind.Length)..] : "";
    }

    /// <summary>Returns all categories that a kind can cover, the main category first. Empty for an unknown kind.</summary>
    internal static IReadOnlyList<string> CategoriesOf(string kind) => Array.Find(_kinds, k => k.Name == kind)?.Categories ?? [];

    internal static SpriteLibrary Read(string drawing)
    {
        var library = new SpriteLibrary();
        if (Array.Find(_kinds, k => k.Name == KindOf(drawing)) is not { } kind) return library;
        var label = LabelOf(drawing);
        foreach (var sprite in Sprites.Parts(drawing))
        {
            var group = sprite.Name[(drawing.Length + 1)..];
            var slot = group.Split("--")[0];
            var category = Array.Find(kind.Limbs, l => l.Slot == slot).Category ?? kind.Categories[0];
            library.Add(library.Find(category, label) == null ? category : $"{category}/{group}", label, sprite);
        }
        return library;
    }

    /// <summary>Returns the sprites of a category under a label. Empty if the library has none.</summary>
    internal static List<Sprite> Find(SpriteLibrary library, string category, string label) =>
    [
        .. library.Categories.Where(c => c.StartsWith(category, StringComparison.Ordinal)
                && (c.Length == category.Length || c[category.Length] == '/'))
            .Select(c => library.Find(c, label)).OfType<Sprite>(),
    ];

    /// <param name="Limbs">Slots of the drawing that have their own category.</param>
    private sealed record Kind(string Name, string Main, params (string Slot, string Category)[] Limbs)
    {
        internal IReadOnlyList<string> Categories { get; } = [Main, .. Limbs.Select(static l => l.Category)];
    }
}
