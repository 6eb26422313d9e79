/*
 * Offers a pooled button for each hair colour and hair style in the player's saved inventory, and
 * puts the pressed one on the avatar through AvatarManager.UpdateLook. Enabling the tab builds
 * both lists if they are empty and then outlines the saved looks. Colours and styles follow two
 * like paths, each with its own list and its own current button. Closing the customization window
 * unhooks the buttons and returns them to the pool, so the next enabling builds them anew from the
 * inventory.
 */
namespace Fernhallow.Wardrobe;

/// <summary>The hair colours and styles that the player has.</summary>
public sealed class CustomizeHairTab : Component
{
    private readonly List<AvatarHairColorButton> _HairColorButtons = [];
    private readonly List<AvatarHairStyleButton> _HairStyleButtons = [];
    /// <summary>
    /// The button whose outline is on, or null. Change it through ChoiceButton, which switches the
    /// old outline off by this reference.
    /// </summary>
    private AvatarHairColorButton? _CurrentHairColorSelected;
    private AvatarHairStyleButton? _CurrentHairStyleSelected;

    public required SceneObject _HairColorContainer { get; init; }
    public required SceneObject _HairStyleContainer { get; init; }

    public IReadOnlyList<AvatarHairColorButton> HairColorButtons => _HairColorButtons;
    public IReadOnlyList<AvatarHairStyleButton> HairStyleButtons => _HairStyleButtons;

    private static AvatarManager Avatar => AvatarManager.Instance;

    public void InitHairColorButtons()
    {
        // A filled list is kept as it is; a second pass would show each colour twice.
        if (_HairColorButtons.Count > 0) return;
        foreach (var owned in LooksInventoryController.Instance.SavedData.HairColorInventory)
        {
            var button = PooledButtons.Take<AvatarHairColorButton>(PoolKeys.CharHairColorButton, _HairColorContainer);
            _HairColorButtons.Add(button);
            // HairColor is null on a button that was never filled, so this has to come before
            // SetSelectedHairColor compares the IDs.
            button.SetData(Avatar.GetHairColor(owned.HairColorID));
            button.OnHairColorSelected += OnHairColorSelected;
        }
    }

    public void InitHairStylesButtons()
    {
        if (_HairStyleButtons.Count > 0) return;
        foreach (var owned in LooksInventoryController.Instance.SavedData.HairStyleInventory)
        {
            var button = PooledButtons.Take<AvatarHairStyleButton>(PoolKeys.CharHairStyleButton, _HairStyleContainer);
            _HairStyleButtons.Add(button);
            button.SetData(Avatar.GetHairStyle(owned.HairStyleID));
            button.OnHairStyleSelected += OnHairStyleSelected;
        }
    }

    /// <summary>
    /// Find gives null when no button has the saved ID, and Mark then leaves no colour outlined.
    /// </summary>
    public void SetSelectedHairColor() =>
        ChoiceButton.Mark(ref _CurrentHairColorSelected, _HairColorButtons.Find(static b => b.HairColor.ID == Avatar.SavedData.HairColor));

    public void SetSelectedHairStyle() =>
        ChoiceButton.Mark(ref _CurrentHairStyleSelected, _HairStyleButtons.Find(static b => b.HairStyle.ID == Avatar.SavedData.HairStyle));

    public void OnHairColorSelected(AvatarHairColorButton button)
    {
        // Choose returns false for the button that is outlined already, so the avatar is updated
        // only on a real change.
        if (ChoiceButton.Choose(ref _CurrentHairColorSelected, button)) Avatar.UpdateLook(button.HairColor);
    }

    public void OnHairStyleSelected(AvatarHairStyleButton button)
    {
        if (ChoiceButton.Choose(ref _CurrentHairStyleSelected, button)) Avatar.UpdateLook(button.HairStyle);
    }

    public void OnCustomizationWindowClose()
    {
        DespawnHairColorsButtons();
        DespawnHairStylesButtons();
    }

    public void DespawnHairColorsButtons()
    {
        foreach (var button in _HairColorButtons)
        {
            // The handler goes before the button does: a pooled button that kept it would still
            // call this tab in its next use.
            button.OnHairColorSelected -= OnHairColorSelected;
            PooledButtons.Return(PoolKeys.CharHairColorButton, button);
        }
        _HairColorButtons.Clear();
        // Otherwise the next Mark would switch off the outline of a button that is back in the
        // pool or in use elsewhere.
        _CurrentHairColorSelected = null;
    }

    public void DespawnHairStylesButtons()
    {
        foreach (var button in _HairStyleButtons)
        {
            button.OnHairStyleSelected -= OnHairStyleSelected;
            PooledButtons.Return(PoolKeys.CharHairStyleButton, button);
        }
        _HairStyleButtons.Clear();
        _CurrentHairStyleSelected = null;
    }

    protected override void OnCreated() =>
        Listen(() => CharCustomatizationUI.OnWindowClose += OnCustomizationWindowClose,
            () => CharCustomatizationUI.OnWindowClose -= OnCustomizationWindowClose);

    protected override void OnEnabled()
    {
        InitHairColorButtons();
        InitHairStylesButtons();
        // The outlines come after both lists are built, since they are looked up among the
        // buttons.
        SetSelectedHairColor();
        SetSelectedHairStyle();
    }
}
