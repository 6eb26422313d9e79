using System.Diagnostics.CodeAnalysis;

namespace Fernhallow;

/// <summary>
/// Piece of clothing in which a neighbour arrived in the village. The neighbour can always put it on again, and no other figure can wear
/// it.
/// </summary>
public sealed class OwnClotheItemData : StoreClotheItemData
{
    /// <summary>Id of the item "own clothes". It is the same for every neighbour and in every category.</summary>
    internal const string OwnID = "own";

    [SetsRequiredMembers]
    public OwnClotheItemData(ClothesCategoryType category) : base(category)
    {
        (ClothesID, Availabilty) = (OwnID, ClothesAvailabilty.OnlyAnimals);
        Rarity = ItemRarity.Of(nameof(Fernhallow.Rarity.Common));
    }

    /// <summary>
    /// Icon of the clothes in which the selected neighbour arrived. Null if the neighbour arrived without clothes of this category.
    /// </summary>
    public override Sprite? Icon => CharCustomizeController.Instance.ForestCharacter is { } visitor
        && CharactersManager.Instance?.GetCharacterDataByID(visitor.ID) is { } data
        && CharacterClothesController.OwnOf(data, ClothesCategory) is { } drawing ? Sprites.Find("icon-" + drawing) : null;
}
