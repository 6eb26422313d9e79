using System.Diagnostics.CodeAnalysis;

namespace Fernhallow;

/// <summary>What a neighbour came in. It can always change back into it, and nobody else can have it.</summary>
public sealed class OwnClotheItemData : StoreClotheItemData
{
    /// <summary>The same for all neighbours and all kinds of clothes.</summary>
    internal const string OwnID = "own";

    [SetsRequiredMembers]
    public OwnClotheItemData(ClothesCategoryType category) : base(category)
    {
        (ClothesID, Availabilty) = (OwnID, ClothesAvailabilty.OnlyAnimals);
        Rarity = ItemRarity.Of(nameof(Fernhallow.Rarity.Common));
    }

    /// <summary>That of the neighbour before the mirror; null when it came without such a thing.</summary>
    public override Sprite? Icon => CharCustomizeController.Instance.ForestCharacter is { } visitor
        && CharactersManager.Instance?.GetCharacterDataByID(visitor.ID) is { } data
        && CharacterClothesController.OwnOf(data, ClothesCategory) is { } drawing ? Sprites.Find("icon-" + drawing) : null;
}
