using Fernhallow.Visitors;

namespace Fernhallow.Wardrobe;

/// <summary>Knows whom the wardrobe dresses, and hands what was chosen there to the avatar or to a neighbour.</summary>
public sealed class CharCustomizeController : Component
{
    private bool _IsAvatarSelected;
    private ForestCharacter? _ForestCharacter;

    public static CharCustomizeController Instance => Scenes.The<CharCustomizeController>();

    public bool IsAvatarSelected => _IsAvatarSelected;

    /// <summary>The neighbour that is dressed, or was before the avatar.</summary>
    public ForestCharacter? ForestCharacter => _ForestCharacter;

    /// <summary>What the present target wears; the list itself.</summary>
    public IReadOnlyList<CharacterClothesData> Worn =>
        _IsAvatarSelected ? AvatarManager.Instance.SavedData.AvatarClothes : _ForestCharacter?.ClothesData ?? [];

    public void OnCharacterTabSelected(ForestCharacter visitor) => (_ForestCharacter, _IsAvatarSelected) = (visitor, false);

    public void OnAvatarTabSelected() => _IsAvatarSelected = true;

    public void OnNewClothesSelected(StoreClotheItemData item)
    {
        Zelt.AudioManager?.PlaySoundOneShotByName("Dress_SFX_UI");
        if (_IsAvatarSelected) AvatarManager.Instance.UpdateClothes(item);
        else if (_ForestCharacter != null) CharactersManager.Instance?.UpdateCharacterClothes(item, _ForestCharacter);
    }

    /// <summary>Whether the target would really put it on. Only then may a copy leave the wardrobe.</summary>
    public bool CanWear(StoreClotheItemData item)
    {
        if (_IsAvatarSelected) return item.Availabilty != ClothesAvailabilty.OnlyAnimals;
        return _ForestCharacter != null && item.Availabilty != ClothesAvailabilty.OnlyAvatar
            && CharactersManager.Instance?.GetCharacterRequestByID(_ForestCharacter.ID) != null
            && FindWorn(item.ClothesCategory) != null;
    }

    /// <summary>The id of what the target wears of a category; null for nothing.</summary>
    public string? FindWorn(ClothesCategoryType category)
    {
        var name = category.ToString();
        foreach (var piece in Worn)
        {
            if (piece.ClothesCategory == name) return piece.ClothesID;
        }
        return null;
    }

    protected override void OnCreated()
    {
        Listen(() => CustomizeClothesTab.OnNewClothesSelected += OnNewClothesSelected,
            () => CustomizeClothesTab.OnNewClothesSelected -= OnNewClothesSelected);
        Listen(() => CharacterTabSelect.OnCharacterTabSelected += OnCharacterTabSelected,
            () => CharacterTabSelect.OnCharacterTabSelected -= OnCharacterTabSelected);
        Listen(() => AvatarTabSelect.OnAvatarTabSelected += OnAvatarTabSelected,
            () => AvatarTabSelect.OnAvatarTabSelected -= OnAvatarTabSelected);
    }
}
