namespace Fernhallow;

/// <summary>Category of clothes with its default pieces.</summary>
/// <param name="DefaultID">Default piece of the player's figure.</param>
/// <param name="DefaultAnimalID">Default piece of a neighbour.</param>
public sealed record ClothesType(ClothesCategoryType Category, string DefaultID, string DefaultAnimalID)
{
    /// <summary>Limbs that a piece of this category dresses, too, such as the arms for a shirt.</summary>
    public IReadOnlyList<ClothesType> DependentClothes { get; init; } = [];

    public bool NeedsOtherClothes => DependentClothes.Count > 0;
}

/// <summary>
/// List of the categories of clothes that a figure wears. Sleeves and trouser legs have no entry: they are listed in
/// <see cref="ClothesType.DependentClothes"/>.
/// </summary>
public sealed class ClothesStruct(IReadOnlyList<ClothesType> characterClothes) : DataAsset
{
    public const string Path = "ClothesStruct";

    public static ClothesStruct Instance => Resources.Load<ClothesStruct>(Path)!;

    public IReadOnlyList<ClothesType> CharacterClothes => characterClothes;
}
