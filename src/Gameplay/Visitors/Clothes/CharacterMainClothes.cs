namespace Fernhallow;

/// <summary>Slot of a figure for clothes of one category. Parts such as the sleeves of a shirt change with it.</summary>
public sealed class CharacterMainClothes : Component
{
    public required ClothesType ClothesType { get; init; }
    public IReadOnlyList<CharacterSubClothes> SubClothes { get; init; } = [];

    /// <summary>Whether clothes of this category are a single sprite without further parts.</summary>
    public bool UseOnlySprite { get; init; }

    /// <summary>Sprites of the clothes in this slot.</summary>
    public SpriteLibrary? LibraryAsset { get; private set; }

    /// <summary>Shows a piece of clothing in this slot. Does nothing if it belongs to another category.</summary>
    public void InitMainClothes(StoreClotheItemData clothesData)
    {
        if (clothesData.ClothesCategory != ClothesType.Category) return;
        var (figure, category) = (Require<Figure>(), ClothesType.Category.ToString());
        if (UseOnlySprite)
        {
            figure.Wear(category, clothesData.AccesorySprite is { } picture ? [picture] : []);
            return;
        }
        LibraryAsset = clothesData.SpriteLibrary;
        figure.Wear(category, WearableLibrary.Find(LibraryAsset, category, clothesData.LabelKey));
        foreach (var part in SubClothes) part.InitClothes(LibraryAsset, clothesData.LabelKey);
    }
}
