namespace Fernhallow;

/// <summary>Dresses the figure beside it from a list of worn pieces.</summary>
public sealed class CharacterClothesController : Component
{
    private static readonly ResetAtRestart _reset = new(static () => OnClothesAdded = OnClothesRemoved = null);

    /// <summary>A neighbour was dressed by the player.</summary>
    public static event Action? OnClothesChanged;

    /// <summary>For whoever hands out clothes past the wardrobe: raised with an id, one more of them hangs there.</summary>
    public static Action<string>? OnClothesAdded { get; set; }

    /// <summary>The same for one less.</summary>
    public static Action<string>? OnClothesRemoved { get; set; }

    /// <summary>The list itself that was given last, not a copy.</summary>
    public List<CharacterClothesData> CurrentClothesData { get; private set; } = [];

    /// <summary>One for each category that is chosen by itself.</summary>
    public IReadOnlyList<CharacterMainClothes> MainClothes => field ??= [.. ClothesStruct.Instance.CharacterClothes.Select(Slot)];

    private static ClothesInventoryDatabase Pieces => Resources.Load<ClothesInventoryDatabase>(ClothesInventoryDatabase.Path)!;

    private Figure Figure => field ??= Require<Figure>();

    /// <summary>Puts a piece on in the data; whoever keeps them saves and dresses.</summary>
    /// <returns>False when nothing of that category is worn: then nothing has changed.</returns>
    public static bool ChangeClothesToForestCharacter(ForestCharacter forestCharacter, StoreClotheItemData newClothe)
    {
        var changed = ChangeClothesToCurrentList(forestCharacter.ClothesData, newClothe, out _, out _);
        if (changed) OnClothesChanged.Raise();
        return changed;
    }

    public static bool ChangeClothesToCurrentList(List<CharacterClothesData> currentClothesData, StoreClotheItemData newClothe,
        out string newClotheID, out string changedClotheID)
    {
        (newClotheID, changedClotheID) = ("", "");
        foreach (var worn in currentClothesData)
        {
            if (worn.ClothesCategory != newClothe.ClothesCategory.ToString()) continue;
            (newClotheID, changedClotheID) = (newClothe.ClothesID, worn.ClothesID);
            worn.ClothesID = newClothe.ClothesID;
        }
        return newClotheID.Length > 0;
    }

    /// <summary>Where a piece is worn, the piece itself knows best: what a damaged save says otherwise is put right.</summary>
    internal static void MendCategories(List<CharacterClothesData> clothesData)
    {
        foreach (var worn in clothesData)
        {
            if (Pieces.GetClothesDataByID(worn.ClothesID) is { } item) worn.ClothesCategory = item.ClothesCategory.ToString();
        }
    }

    /// <summary>Categories that the list lacks get their usual piece, also in the list.</summary>
    public void SetupClothes(List<CharacterClothesData> clothesData)
    {
        CurrentClothesData = ValidateClothesDefault(clothesData);
        ApplyClothes();
    }

    /// <summary>
    /// Shows a piece without changing the list. One that is not known, such as "own", shows as what the neighbour came with, and on the
    /// player's figure as the usual one.
    /// </summary>
    public void ApplyClothesByCategory(ClothesCategoryType clothesType, CharacterClothesData clothes)
    {
        var item = Pieces.GetClothesDataByID(clothes.ClothesID);
        if (item == null && Figure.Outfit.Count == 0) item = Pieces.GetClothesDataByID(DefaultOf(clothesType)?.DefaultID ?? "");
        if (item == null)
        {
            Figure.WearOwn(WearableLibrary.KindOf(clothesType));
            return;
        }
        foreach (var slot in MainClothes)
        {
            if (slot.ClothesType.Category == clothesType) slot.InitMainClothes(item);
        }
    }

    public void ClearClothes() => ShowDefault(ClothesCategoryType.Body_Clothes2);

    public void ClearPants() => ShowDefault(ClothesCategoryType.Pants_Clothes1);

    public void ClearHeadAccesory() => ShowDefault(ClothesCategoryType.Head_Accesory1);

    public void ClearEyes() => ShowDefault(ClothesCategoryType.Eyes1);

    /// <summary>The drawing that a neighbour came with; null for none of that kind.</summary>
    internal static string? OwnOf(CharactersData neighbour, ClothesCategoryType category) =>
        neighbour.Outfit.FirstOrDefault(d => WearableLibrary.KindOf(d) == WearableLibrary.KindOf(category));

    private static List<CharacterClothesData> ValidateClothesDefault(List<CharacterClothesData> clothesData)
    {
        MendCategories(clothesData);
        foreach (var type in ClothesStruct.Instance.CharacterClothes)
        {
            var category = type.Category.ToString();
            if (!clothesData.Exists(c => c.ClothesCategory == category))
                clothesData.Add(new CharacterClothesData(type.DefaultAnimalID, category));
        }
        return clothesData;
    }

    private void ApplyClothes()
    {
        foreach (var worn in CurrentClothesData)
        {
            if (Enum.TryParse<ClothesCategoryType>(worn.ClothesCategory, out var category)) ApplyClothesByCategory(category, worn);
        }
    }

    private CharacterMainClothes Slot(ClothesType type)
    {
        var limbs = type.DependentClothes.Select(static limb => new CharacterSubClothes { ClothesType = limb }).ToArray();
        foreach (var limb in limbs) Owner.Components.Add(limb);
        var slot = new CharacterMainClothes
        {
            ClothesType = type, SubClothes = limbs, UseOnlySprite = type.Category == ClothesCategoryType.Eyes1,
        };
        Owner.Components.Add(slot);
        return slot;
    }

    private static ClothesType? DefaultOf(ClothesCategoryType category) =>
        ClothesStruct.Instance.CharacterClothes.FirstOrDefault(t => t.Category == category);

    private void ShowDefault(ClothesCategoryType category)
    {
        if (DefaultOf(category) is { } type)
            ApplyClothesByCategory(category, new CharacterClothesData(type.DefaultID, category.ToString()));
    }
}
