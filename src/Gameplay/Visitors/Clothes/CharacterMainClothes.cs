namespace Fernhallow;

/// <summary>Where a figure wears pieces of one category. What belongs to them, such as sleeves, follows.</summary>
public sealed class CharacterMainClothes : Component
{
    public required ClothesType ClothesType { get; init; }
    public IReadOnlyList<CharacterSubClothes> SubClothes { get; init; } = [];

    /// <summary>Pieces here are a single picture and have nothing that follows.</summary>
    public bool UseOnlySprite { get; init; }

    /// <summary>The pictures of what is worn.</summary>
    public SpriteLibrary? LibraryAsset { get; private set; }

    /// <summary>Puts a piece on; one of another category changes nothing.</summary>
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
