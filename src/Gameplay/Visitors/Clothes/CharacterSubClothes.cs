namespace Fernhallow;

/// <summary>Limb of a figure that is covered by clothes of another category: an arm by the shirt, a leg by the trousers.</summary>
public sealed class CharacterSubClothes : Component
{
    public required ClothesType ClothesType { get; init; }
    public SpriteLibrary? LibraryAsset { get; private set; }
    public string LabelID { get; private set; } = "";

    public void InitClothes(SpriteLibrary library, string labelID)
    {
        (LibraryAsset, LabelID) = (library, labelID);
        var category = ClothesType.Category.ToString();
        Require<Figure>().Wear(category, WearableLibrary.Find(library, category, labelID));
    }
}
