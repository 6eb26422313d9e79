namespace Fernhallow;

/// <summary>
/// Sorts the groups of a drawing that is worn by the categories in which figures are dressed, into a library of pictures under the
/// drawing's own label. A category that is drawn of several groups has the others under names such as "Body_Clothes2/coat".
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

    /// <summary>"clothes-shirt-knit" is of the kind "shirt", "hair-bob" of the kind "hair".</summary>
    internal static string KindOf(string drawing) => drawing.Split('-') is ["clothes", var kind, ..] ? kind : drawing.Split('-')[0];

    /// <summary>The kind that is worn in a category.</summary>
    internal static string KindOf(ClothesCategoryType category) =>
        Array.Find(_kinds, k => k.Categories.Contains(category.ToString()))!.Name;

    /// <summary>"knit" for "clothes-shirt-knit".</summary>
    internal static string LabelOf(string drawing)
    {
        var kind = KindOf(drawing) + "-";
        return drawing.IndexOf(kind, StringComparison.Ordinal) is >= 0 and var at ? drawing[(at + kind.Length)..] : "";
    }

    /// <summary>All categories that a piece of a kind may cover, the main one first.</summary>
    internal static IReadOnlyList<string> CategoriesOf(string kind) => Array.Find(_kinds, k => k.Name == kind)?.Categories ?? [];

    internal static SpriteLibrary Read(string drawing)
    {
        var library = new SpriteLibrary();
        if (Array.Find(_kinds, k => k.Name == KindOf(drawing)) is not { } kind) return library;
        var label = LabelOf(drawing);
        foreach (var picture in Sprites.Parts(drawing))
        {
            var group = picture.Name[(drawing.Length + 1)..];
            var slot = group.Split("--")[0];
            var category = Array.Find(kind.Limbs, l => l.Slot == slot).Category ?? kind.Categories[0];
            library.Add(library.Find(category, label) == null ? category : $"{category}/{group}", label, picture);
        }
        return library;
    }

    /// <summary>What a library shows in a category; nothing for a pair that it doesn't know.</summary>
    internal static List<Sprite> Find(SpriteLibrary library, string category, string label) =>
    [
        .. library.Categories.Where(c => c.StartsWith(category, StringComparison.Ordinal)
                && (c.Length == category.Length || c[category.Length] == '/'))
            .Select(c => library.Find(c, label)).OfType<Sprite>(),
    ];

    /// <param name="Limbs">Slots of the drawing that have a category of their own.</param>
    private sealed record Kind(string Name, string Main, params (string Slot, string Category)[] Limbs)
    {
        internal IReadOnlyList<string> Categories { get; } = [Main, .. Limbs.Select(static l => l.Category)];
    }
}
