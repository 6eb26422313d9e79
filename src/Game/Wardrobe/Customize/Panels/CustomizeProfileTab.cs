/*
 * Shows the avatar's saved name, skin tone and eye shape, and passes a newly pressed skin or eye
 * button on to AvatarManager. The buttons are given on construction, so they are hooked up once in
 * OnCreated and need no pool. Each enabling reads the avatar's state again and sets label and
 * outlines from it. A name confirmed in NameChangeUI reaches the label through the same
 * OnNameChanged.
 */
using Fernhallow.Visitors;

namespace Fernhallow.Wardrobe;

/// <summary>The avatar's name, skin and eyes.</summary>
public sealed class CustomizeProfileTab : Component
{
    private AvatarSkinToneButton? _CurrentSkinColorSelected;
    private AvatarEyesShapeButton? _CurrentEyeShapeSelected;

    public required Label _NameText { get; init; }
    public required IReadOnlyList<AvatarSkinToneButton> _SkinColorButtons { get; init; }
    public required IReadOnlyList<AvatarEyesShapeButton> _EyesShapeButton { get; init; }

    private static AvatarManager Avatar => AvatarManager.Instance;

    public void SetSelectedSkinTone() => ChoiceButton.Mark(ref _CurrentSkinColorSelected,
        _SkinColorButtons.FirstOrDefault(static b => b.SkinColor.ID == Avatar.SavedData.SkinColor));

    public void SetSelectedEyeShape()
    {
        // Eyes are kept as clothes, so the current shape is found by its category and clothes ID,
        // while the skin tone has a field in SavedData.
        var worn = Avatar.GetCurrentClothesIDByCategory(ClothesCategoryType.Eyes1);
        ChoiceButton.Mark(ref _CurrentEyeShapeSelected, _EyesShapeButton.FirstOrDefault(b => b.EyesShape.ClothesID == worn));
    }

    public void OnSkinColorSelected(AvatarSkinToneButton button)
    {
        if (ChoiceButton.Choose(ref _CurrentSkinColorSelected, button)) Avatar.UpdateLook(button.SkinColor);
    }

    /// <summary>Eyes are nobody's copies: they stay out of the wardrobe's counts.</summary>
    public void OnEyeShapeSelected(AvatarEyesShapeButton button)
    {
        if (ChoiceButton.Choose(ref _CurrentEyeShapeSelected, button)) Avatar.UpdateClothes(button.EyesShape);
    }

    public void OnNameChanged(string name) => _NameText.Text = name;

    public void OnNameEdit() => NameChangeUI.Open()?.SetAsAvatar();

    protected override void OnCreated()
    {
        foreach (var button in _SkinColorButtons) button.OnSkinColorSelected += OnSkinColorSelected;
        foreach (var button in _EyesShapeButton) button.OnEyeShapeSelected += OnEyeShapeSelected;
        // This event is static and can outlive the tab, so Listen gets the way to unsubscribe
        // along with the way to subscribe.
        Listen(() => NameChangeUI.OnAvatarConfirmName += OnNameChanged, () => NameChangeUI.OnAvatarConfirmName -= OnNameChanged);
    }

    protected override void OnEnabled()
    {
        OnNameChanged(Avatar.SavedData.Name);
        SetSelectedSkinTone();
        SetSelectedEyeShape();
    }
}
