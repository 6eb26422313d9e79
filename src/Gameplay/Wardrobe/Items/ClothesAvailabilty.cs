namespace Fernhallow;

/// <summary>Who may wear a thing.</summary>
public enum ClothesAvailabilty
{
    OnlyAnimals,
    OnlyAvatar,
    Both,
}
