namespace Fernhallow;

/// <summary>Shows one piece of an outfit, with the name of its kind.</summary>
public sealed class StoreClothesPart : Component
{
    public required Image _ClothesImage { get; init; }

    /// <summary>The kind of clothes that is shown here.</summary>
    public ClothesCategoryType Type { get; init; }

    /// <summary>Key of the text with the kind's name.</summary>
    public string CategoryKey { get; init; } = "";

    public void SetClothesImage(Sprite? picture) => _ClothesImage.Sprite = picture;
}
