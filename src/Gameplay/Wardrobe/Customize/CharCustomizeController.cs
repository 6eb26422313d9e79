namespace Fernhallow;

/// <summary>
/// Who stands before the mirror, what it wears, and how it changes into something else. The wardrobe's windows only show that; none of them
/// remembers a target of its own.
/// </summary>
public sealed class CharCustomizeController : Component
{
    private bool _IsAvatarSelected;
    private ForestCharacter? _ForestCharacter;

    public static CharCustomizeController Instance => Scenes.The<CharCustomizeController>()!;

    public bool IsAvatarSelected => _IsAvatarSelected;

    /// <summary>The neighbour that is dressed, or was before the avatar.</summary>
    public ForestCharacter? ForestCharacter => _ForestCharacter;

    /// <summary>What the present target wears; the list itself.</summary>
    public IReadOnlyList<CharacterClothesData> Worn =>
        _IsAvatarSelected ? AvatarManager.Instance.SavedData.AvatarClothes : _ForestCharacter?.ClothesData ?? [];

    private static ClothesInventoryController Inventory => ClothesInventoryController.Instance;

    /// <summary>Somebody steps before the mirror, and everything that shows it follows.</summary>
    /// <param name="visitor">Null for the player's own figure.</param>
    public void Show(ForestCharacter? visitor)
    {
        if (visitor == null)
        {
            OnAvatarTabSelected();
            AvatarTabSelect.RaiseSelected();
        }
        else
        {
            OnCharacterTabSelected(visitor);
            CharacterTabSelect.RaiseSelected(visitor);
        }
    }

    /// <summary>Dresses a neighbour from now on. Nothing shows it yet.</summary>
    public void OnCharacterTabSelected(ForestCharacter visitor) => (_ForestCharacter, _IsAvatarSelected) = (visitor, false);

    /// <summary>Dresses the player's own figure from now on. Nothing shows it yet.</summary>
    public void OnAvatarTabSelected() => _IsAvatarSelected = true;

    /// <summary>Changes the target, if it can wear that: a copy leaves the wardrobe, and what was worn comes back.</summary>
    /// <returns>False when nothing has changed.</returns>
    public bool PutOn(StoreClotheItemData item)
    {
        var worn = FindWorn(item.ClothesCategory);
        if (worn == item.ClothesID || !CanWear(item)) return false;
        if (worn != null) Inventory.RemoveClothesToCharacter(worn);
        Inventory.RemoveClothesFromInventory(item.ClothesID, 1);
        OnNewClothesSelected(item);
        CustomizeClothesTab.RaiseSelected(item);
        return true;
    }

    /// <summary>Dresses the target, whatever hangs in the wardrobe.</summary>
    public void OnNewClothesSelected(StoreClotheItemData item)
    {
        Zelt.AudioManager?.PlaySoundOneShotByName("Dress_SFX_UI");
        if (_IsAvatarSelected) AvatarManager.Instance.UpdateClothes(item);
        else if (_ForestCharacter != null) CharactersManager.Instance?.UpdateCharacterClothes(item, _ForestCharacter);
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

    /// <summary>Why no copy of a piece is left: says who wears it, first of all whoever stands before the mirror.</summary>
    internal static string DescribeWearer(StoreClotheItemData item)
    {
        return FindWearer() is { } wearer ? Localization.GetFormat("Wardrobe_Worn", wearer) : "";

        string? FindWearer()
        {
            if (Instance is { IsAvatarSelected: false, ForestCharacter: { } shown } && Wears(shown.ClothesData)) return shown.DisplayName;
            var avatar = AvatarManager.Instance.SavedData;
            if (Wears(avatar.AvatarClothes)) return AvatarManager.Shown(avatar.Name);
            return CharactersManager.Instance?.CurrentCharacters.FirstOrDefault(c => Wears(c.ClothesData))?.DisplayName;
        }

        bool Wears(IEnumerable<CharacterClothesData> clothes) => clothes.Any(c => c.ClothesID == item.ClothesID);
    }

    /// <summary>Whether the target would really put it on. Only then may a copy leave the wardrobe.</summary>
    private bool CanWear(StoreClotheItemData item)
    {
        if (_IsAvatarSelected) return item.Availabilty != ClothesAvailabilty.OnlyAnimals;
        return _ForestCharacter != null && item.Availabilty != ClothesAvailabilty.OnlyAvatar
            && CharactersManager.Instance?.GetCharacterRequestByID(_ForestCharacter.ID) != null
            && FindWorn(item.ClothesCategory) != null;
    }
}
