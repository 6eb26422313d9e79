/*
 * Lets the player pick a skin tone and eyes from a fixed set of buttons, and shows the name of the
 * figure. The buttons are registered once at creation, and each enabling marks the ones that match
 * the saved data. A choice goes through its list to the avatar manager, where skin is stored as a
 * look but eyes as clothes.
 */
namespace Fernhallow;

/// <summary>Tab of the wardrobe with the name, skin colour and eyes of the player's figure.</summary>
public sealed class CustomizeProfileTab : Component
{
    private readonly ChoiceList<AvatarSkinToneButton> _skins;
    private readonly ChoiceList<AvatarEyesShapeButton> _eyes;

    public CustomizeProfileTab() => (_skins, _eyes) = (new(OnSkinColorSelected), new(OnEyeShapeSelected));

    public required Label _NameText { get; init; }
    public required IReadOnlyList<AvatarSkinToneButton> _SkinColorButtons { get; init; }
    public required IReadOnlyList<AvatarEyesShapeButton> _EyesShapeButton { get; init; }

    private static AvatarManager Avatar => AvatarManager.Instance;

    public void InitSkinColorButtons()
    {
        // Runs from OnCreated and has no check for a filled list, so a second call would add the
        // same buttons again.
        foreach (var button in _SkinColorButtons) _skins.Add(button);
    }

    public void InitEyesShapeButtons()
    {
        foreach (var button in _EyesShapeButton) _eyes.Add(button);
    }

    public void SetSelectedSkinTone() => _skins.Mark(static b => b.SkinColor.ID == Avatar.SavedData.SkinColor);

    public void SetSelectedEyeShape()
    {
        // Eyes are worn as clothes of the category Eyes1, so the match is made on the clothes ID
        // and not on a look in the saved data.
        var worn = Avatar.GetCurrentClothesIDByCategory(ClothesCategoryType.Eyes1);
        _eyes.Mark(b => b.EyesShape.ClothesID == worn);
    }

    public void OnSkinColorSelected(AvatarSkinToneButton button)
    {
        if (_skins.Choose(button)) Avatar.UpdateLook(button.SkinColor);
    }

    /// <summary>Changes the eyes of the figure. Eyes have no copies, so the number of clothes in the wardrobe stays the same.</summary>
    public void OnEyeShapeSelected(AvatarEyesShapeButton button)
    {
        if (_eyes.Choose(button)) Avatar.UpdateClothes(button.EyesShape);
    }

    /// <summary>
    /// The name can be empty, because the name window passes on an empty entry for the figure.
    /// Shown supplies the text to display in that case.
    /// </summary>
    public void OnNameChanged(string name) => _NameText.Text = AvatarManager.Shown(name);

    public void OnNameEdit() => NameChangeUI.Open()?.SetAsAvatar();

    protected override void OnCreated()
    {
        InitSkinColorButtons();
        InitEyesShapeButtons();
        Listen(() => NameChangeUI.OnAvatarConfirmName += OnNameChanged, () => NameChangeUI.OnAvatarConfirmName -= OnNameChanged);
    }

    protected override void OnEnabled()
    {
        // The event reports later changes; the saved name has to be read here for the first
        // display.
        OnNameChanged(Avatar.SavedData.Name);
        SetSelectedSkinTone();
        SetSelectedEyeShape();
    }
}
