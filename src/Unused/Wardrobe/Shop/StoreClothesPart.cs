namespace Fernhallow;

/// <summary>One part of an outfit: which kind it is, how that is called, and a picture of it.</summary>
public sealed class StoreClothesPart : Component
{
    public required Image _ClothesImage { get; init; }

    /// <summary>The kind of clothes that belongs here.</summary>
    public ClothesCategoryType Type { get; init; }

    /// <summary>Key of the words for it.</summary>
    public string CategoryKey { get; init; } = "";

    public void SetClothesImage(Sprite? picture) => _ClothesImage.Sprite = picture;
}
