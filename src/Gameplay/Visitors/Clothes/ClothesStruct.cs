namespace Fernhallow;

/// <summary>Category of clothes with its default clothes.</summary>
/// <param name="DefaultID">Id of the default clothes for the player's figure.</param>
/// <param name="DefaultAnimalID">Id of the default clothes for a neighbour.</param>
public sealed record ClothesType(ClothesCategoryType Category, string DefaultID, string DefaultAnimalID)
{
    /// <summary>Limbs that clothes of this category also cover, such as the arms for a shirt.</summary>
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
