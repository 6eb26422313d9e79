namespace Fernhallow;

/// <summary>Figures that can wear a piece of clothing: neighbours, the player's figure, or both.</summary>
public enum ClothesAvailabilty
{
    OnlyAnimals,
    OnlyAvatar,
    Both,
}
