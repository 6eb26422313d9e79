namespace Fernhallow;

/// <summary>
/// Holds the figure that the player is dressing in the wardrobe, and changes its clothes. The windows of the wardrobe only display this
/// state.
/// </summary>
public sealed class CharCustomizeController : Component
{
    private bool _IsAvatarSelected;
    private ForestCharacter? _ForestCharacter;

    public static CharCustomizeController Instance => Scenes.The<CharCustomizeController>()!;

    public bool IsAvatarSelected => _IsAvatarSelected;

    /// <summary>Neighbour that is being dressed. While the player's figure is selected, this is the previous neighbour.</summary>
    public ForestCharacter? ForestCharacter => _ForestCharacter;

    /// <summary>Clothes of the selected figure. This is the saved list itself, not a copy.</summary>
    public IReadOnlyList<CharacterClothesData> Worn =>
        _IsAvatarSelected ? AvatarManager.Instance.SavedData.AvatarClothes : _ForestCharacter?.ClothesData ?? [];

    private static ClothesInventoryController Inventory => ClothesInventoryController.Instance;

    /// <summary>Selects the figure to dress and updates all windows of the wardrobe.</summary>
    /// <param name="visitor">Neighbour to dress, or null for the player's figure.</param>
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

    /// <summary>Selects a neighbour without updating the windows.</summary>
    public void OnCharacterTabSelected(ForestCharacter visitor) => (_ForestCharacter, _IsAvatarSelected) = (visitor, false);

    /// <summary>Selects the player's figure without updating the windows.</summary>
    public void OnAvatarTabSelected() => _IsAvatarSelected = true;

    /// <summary>
    /// Dresses the selected figure in a piece of clothing, if the figure can wear it. The number of copies in the wardrobe falls by one,
    /// and the figure's previous piece of clothing returns to the wardrobe.
    /// </summary>
    /// <returns>False if nothing has changed.</returns>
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

    /// <summary>Dresses the selected figure in a piece of clothing. The number of copies in the wardrobe stays the same.</summary>
    public void OnNewClothesSelected(StoreClotheItemData item)
    {
        Zelt.AudioManager?.PlaySoundOneShotByName("Dress_SFX_UI");
        if (_IsAvatarSelected) AvatarManager.Instance.UpdateClothes(item);
        else if (_ForestCharacter != null) CharactersManager.Instance?.UpdateCharacterClothes(item, _ForestCharacter);
    }

    /// <summary>Returns the id of the clothes that the selected figure wears in this category, or null.</summary>
    public string? FindWorn(ClothesCategoryType category)
    {
        var name = category.ToString();
        foreach (var piece in Worn)
        {
            if (piece.ClothesCategory == name) return piece.ClothesID;
        }
        return null;
    }

    /// <summary>
    /// Returns a text that says who wears the last copy of a piece of clothing. If several figures wear it, the selected neighbour is
    /// named.
    /// </summary>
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

    /// <summary>
    /// Whether the selected figure can wear the piece of clothing. This has to be checked before a copy is taken from the wardrobe.
    /// </summary>
    private bool CanWear(StoreClotheItemData item)
    {
        if (_IsAvatarSelected) return item.Availabilty != ClothesAvailabilty.OnlyAnimals;
        return _ForestCharacter != null && item.Availabilty != ClothesAvailabilty.OnlyAvatar
            && CharactersManager.Instance?.GetCharacterRequestByID(_ForestCharacter.ID) != null
            && FindWorn(item.ClothesCategory) != null;
    }
}
