/*
 * Offers the hair colours and styles that the player owns as two lists of pooled buttons, and
 * passes a choice on to the avatar. Enabling the tab fills the lists, marks the worn looks and
 * then tells the inventory that its new hair has been opened. The buttons go back to their pools
 * when the customization window closes, so the next enabling after that builds them anew from the
 * inventory.
 */
namespace Fernhallow;

/// <summary>Tab of the wardrobe with the hair colours and hair styles that the player owns.</summary>
public sealed class CustomizeHairTab : Component
{
    private readonly ChoiceList<AvatarHairColorButton> _HairColorButtons;
    private readonly ChoiceList<AvatarHairStyleButton> _HairStyleButtons;

    public CustomizeHairTab() => (_HairColorButtons, _HairStyleButtons) = (new(OnHairColorSelected), new(OnHairStyleSelected));

    public required SceneObject _HairColorContainer { get; init; }
    public required SceneObject _HairStyleContainer { get; init; }

    /// <summary>Mark for new looks on the button of this tab.</summary>
    internal NewMark? IsNew { get; set; }

    private static AvatarManager Avatar => AvatarManager.Instance;

    public void InitHairColorButtons()
    {
        // A filled list is kept, so enabling the tab again adds no second set of buttons. A colour
        // gained while the list is filled gets no button from this call.
        if (_HairColorButtons.Buttons.Count > 0) return;
        foreach (var owned in LooksInventoryController.Instance.SavedData.HairColorInventory)
        {
            _HairColorButtons.Take(PoolKeys.CharHairColorButton, _HairColorContainer).SetData(Avatar.GetHairColor(owned.HairColorID));
        }
    }

    public void InitHairStylesButtons()
    {
        if (_HairStyleButtons.Buttons.Count > 0) return;
        foreach (var owned in LooksInventoryController.Instance.SavedData.HairStyleInventory)
        {
            _HairStyleButtons.Take(PoolKeys.CharHairStyleButton, _HairStyleContainer).SetData(Avatar.GetHairStyle(owned.HairStyleID));
        }
    }

    /// <summary>
    /// Compares IDs with the saved look, so the mark follows what is saved and not the button that
    /// was pressed last.
    /// </summary>
    public void SetSelectedHairColor() => _HairColorButtons.Mark(static b => b.HairColor.ID == Avatar.SavedData.HairColor);

    public void SetSelectedHairStyle() => _HairStyleButtons.Mark(static b => b.HairStyle.ID == Avatar.SavedData.HairStyle);

    public void OnHairColorSelected(AvatarHairColorButton button)
    {
        // The look changes if the list accepts the choice; when Choose returns false, the avatar
        // is left alone.
        if (_HairColorButtons.Choose(button)) Avatar.UpdateLook(button.HairColor);
    }

    public void OnHairStyleSelected(AvatarHairStyleButton button)
    {
        if (_HairStyleButtons.Choose(button)) Avatar.UpdateLook(button.HairStyle);
    }

    public void DespawnHairColorsButtons() => _HairColorButtons.Return(PoolKeys.CharHairColorButton);

    public void DespawnHairStylesButtons() => _HairStyleButtons.Return(PoolKeys.CharHairStyleButton);

    public void OnCustomizationWindowClose()
    {
        DespawnHairColorsButtons();
        DespawnHairStylesButtons();
    }

    /// <summary>
    /// Subscribed at creation and not in OnEnabled, because the window can close while another tab
    /// is shown and the buttons must be returned then too.
    /// </summary>
    protected override void OnCreated() =>
        Listen(() => CharCustomatizationUI.OnWindowClose += OnCustomizationWindowClose,
            () => CharCustomatizationUI.OnWindowClose -= OnCustomizationWindowClose);

    protected override void OnEnabled()
    {
        // The buttons must exist before the worn looks can be marked, so both lists are filled
        // first.
        InitHairColorButtons();
        InitHairStylesButtons();
        SetSelectedHairColor();
        SetSelectedHairStyle();
        var looks = LooksInventoryController.Instance;
        // Colours and styles are reported separately, and just when there is something new of that
        // kind. The mark on the tab is updated last, after the inventory has been told.
        if (looks.HasNewHairColorInInventory()) looks.OnHairColorInventoryOpen();
        if (looks.HasNewHairStyleInInventory()) looks.OnHairStyleInventoryOpen();
        IsNew?.Show();
    }
}
