using System.Diagnostics.CodeAnalysis;

namespace Fernhallow;

/// <summary>
/// Piece of clothing that a neighbour came with. The neighbour can always put it on again, and no other figure can wear it.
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
    /// Icon of the piece for the neighbour that is selected in the wardrobe. Null if the neighbour came without such a piece.
    /// </summary>
    public override Sprite? Icon => CharCustomizeController.Instance.ForestCharacter is { } visitor
        && CharactersManager.Instance?.GetCharacterDataByID(visitor.ID) is { } data
        && CharacterClothesController.OwnOf(data, ClothesCategory) is { } drawing ? Sprites.Find("icon-" + drawing) : null;
}
