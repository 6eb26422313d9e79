namespace Fernhallow;

/// <summary>A category with what is worn there by whoever has chosen nothing.</summary>
/// <param name="DefaultID">Of the player's own figure.</param>
/// <param name="DefaultAnimalID">Of the neighbours.</param>
public sealed record ClothesType(ClothesCategoryType Category, string DefaultID, string DefaultAnimalID)
{
    /// <summary>What pieces of this category cover besides.</summary>
    public IReadOnlyList<ClothesType> DependentClothes { get; init; } = [];

    public bool NeedsOtherClothes => DependentClothes.Count > 0;
}

/// <summary>The categories that a figure wears, in their order. Sleeves and legs come with their shirt and trousers.</summary>
public sealed class ClothesStruct(IReadOnlyList<ClothesType> characterClothes) : DataAsset
{
    public const string Path = "ClothesStruct";

    public static ClothesStruct Instance => Resources.Load<ClothesStruct>(Path)!;

    public IReadOnlyList<ClothesType> CharacterClothes => characterClothes;
}
