namespace Fernhallow;

/// <summary>Dresses the <see cref="Figure"/> on the same object according to a list of clothes.</summary>
public sealed class CharacterClothesController : Component
{
    private static readonly ResetAtRestart _reset = new(static () => OnClothesAdded = OnClothesRemoved = null);

    /// <summary>Raised when the player has changed a neighbour's clothes.</summary>
    public static event Action? OnClothesChanged;

    /// <summary>
    /// Callback that adds one piece of clothing to the player's wardrobe, given by its id. It is meant for code that gives clothes without
    /// using <see cref="ClothesInventoryController"/>.
    /// </summary>
    public static Action<string>? OnClothesAdded { get; set; }

    /// <summary>Callback that removes one piece of clothing from the player's wardrobe, given by its id.</summary>
    public static Action<string>? OnClothesRemoved { get; set; }

    /// <summary>List that was passed to the last call of <see cref="SetupClothes"/>. It is not a copy.</summary>
    public List<CharacterClothesData> CurrentClothesData { get; private set; } = [];

    /// <summary>The slots of a neighbour's clothes, in the order of <see cref="ClothesStruct.CharacterClothes"/>.</summary>
    public IReadOnlyList<CharacterMainClothes> MainClothes => field ??= [.. ClothesStruct.Instance.CharacterClothes.Select(Slot)];

    private static ClothesInventoryDatabase Pieces => Resources.Load<ClothesInventoryDatabase>(ClothesInventoryDatabase.Path)!;

    private Figure Figure => field ??= Require<Figure>();

    /// <summary>
    /// Replaces the piece of clothing of the same category in the neighbour's record. The caller has to save the record and update the
    /// figure.
    /// </summary>
    /// <returns>False if the neighbour wears nothing of that category. The record is then unchanged.</returns>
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

    /// <summary>
    /// Corrects the saved category of each piece of clothing. In a damaged save it may differ from the category in the catalogue.
    /// </summary>
    internal static void CorrectCategories(List<CharacterClothesData> clothesData)
    {
        foreach (var worn in clothesData)
        {
            if (Pieces.GetClothesDataByID(worn.ClothesID) is { } item) worn.ClothesCategory = item.ClothesCategory.ToString();
        }
    }

    /// <summary>Dresses the figure. If the list has no clothes of a category, the default piece of clothing is added to the list.</summary>
    public void SetupClothes(List<CharacterClothesData> clothesData)
    {
        CurrentClothesData = ValidateClothesDefault(clothesData);
        ApplyClothes();
    }

    /// <summary>
    /// Shows a piece of clothing on the figure, without changing <see cref="CurrentClothesData"/>. If the id is unknown, such as "own", a
    /// neighbour shows the clothes in which it arrived, and the player's figure shows its default clothes.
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

    /// <summary>Name of the drawing of the clothes in which a neighbour arrived, for one category. Null if there were none.</summary>
    internal static string? OwnOf(CharactersData neighbour, ClothesCategoryType category) =>
        neighbour.Outfit.FirstOrDefault(d => WearableLibrary.KindOf(d) == WearableLibrary.KindOf(category));

    private static List<CharacterClothesData> ValidateClothesDefault(List<CharacterClothesData> clothesData)
    {
        CorrectCategories(clothesData);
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
