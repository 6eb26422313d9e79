/*
 * Shows one kind of content at a time, each in its own container. The setup methods share one
 * order: Begin hides everything and resets the background, the method fills and shows its
 * container, and Finish colours and starts the background if it is wanted. Disabling the tile
 * hides the content but normally keeps the data, from which OnEnabled can set up a currency or a
 * piece of clothing again.
 */
namespace Fernhallow;

/// <summary>Tile that shows an item or a reward. Its background has the colours of a rarity.</summary>
public sealed class BasicItemDisplay : Component
{
    private const float Unavailable = 0.5f;

    /// <summary>Whether the tile loses its content when it is disabled.</summary>
    public bool clearOnDisable { get; init; }
    public required SceneObject clothesContainer { get; init; }
    public required Image clotheImage { get; init; }
    public required SceneObject randomClothesContainer { get; init; }
    public required SceneObject clotheBoxContainer { get; init; }
    public required Image clotheBoxImage { get; init; }
    public required SceneObject currencyContainer { get; init; }
    public required SceneObject coinsImage { get; init; }
    public required SceneObject gemsImage { get; init; }
    public required Label currencyAmountText { get; init; }
    public required BasicItemBackgroundAnimation backgroundAnimation { get; init; }
    public required BasicItemBackgroundColorController backgroundColorController { get; init; }
    public required SceneObject genericObjectContainer { get; init; }
    public required Image genericObjectIcon { get; init; }
    public required Image hairColorIcon { get; init; }
    public required HairPortrait HairStyle { get; init; }
    public required Group HairStyleFade { get; init; }

    /// <summary>
    /// Clear does not touch these values. They outlast the visible content, which is what lets
    /// OnEnabled restore it.
    /// </summary>
    public StoreClotheItemData? currentClotheData { get; private set; }
    public ClotheBoxData? currentClotheBoxData { get; private set; }
    public LooksBoxData? currentLooksBoxData { get; private set; }
    public CurrencyType currencyType { get; private set; }
    public int currencyAmount { get; private set; }
    /// <summary>
    /// Finish reads the choice from here, and OnEnabled passes it on again, so a restored tile has
    /// a background only if it had one before.
    /// </summary>
    public bool currentShowBackground { get; private set; }

    /// <param name="customRarityColor">Rarity whose colours the background gets. None means the rarity of the item.</param>
    public void SetupAsClothe(StoreClotheItemData clotheData, bool showBackground, Rarity customRarityColor)
    {
        // Has to come first in each setup method, because it hides all containers. Called later,
        // it would hide the new content too.
        Begin(showBackground);
        currentClotheData = clotheData;
        clotheImage.Sprite = clotheData.Icon;
        clothesContainer.Active = true;
        // A custom rarity takes precedence: with Rarity.Gift the background gets the gift colours
        // whatever the rarity of the piece. With None the piece's own rarity counts.
        Finish(customRarityColor == Rarity.None ? clotheData.Rarity.RarityType : customRarityColor);
    }

    public void SetupAsClotheBox(ClotheBoxData clotheBoxData, bool showBackground)
    {
        Begin(showBackground);
        currentClotheBoxData = clotheBoxData;
        ShowBox(clotheBoxData.Icon, clotheBoxData.Rarity);
    }

    public void SetupAsLooksBox(LooksBoxData looksBoxData, bool showBackground)
    {
        Begin(showBackground);
        currentLooksBoxData = looksBoxData;
        ShowBox(looksBoxData.Icon, looksBoxData.Rarity);
    }

    /// <summary>Shows the symbol for a random piece of clothing.</summary>
    public void SetupAsRandomClothes(bool showBackground)
    {
        Begin(showBackground);
        randomClothesContainer.Active = true;
        // A random piece has no rarity to show, so the background keeps the colours that it has.
        Finish(Rarity.None);
    }

    public void SetUpAsCurrency(CurrencyType currencyType, int amount, bool showBackground, bool showAmount)
    {
        Begin(showBackground);
        // Forgets a piece of clothing shown earlier, so that the tile remembers the currency in
        // its place.
        currentClotheData = null;
        (this.currencyType, currencyAmount) = (currencyType, amount);
        // Only Coins selects the coin image and colours. Any other value is shown as gems.
        var areCoins = currencyType == CurrencyType.Coins;
        (coinsImage.Active, gemsImage.Active, currencyContainer.Active) = (areCoins, !areCoins, true);
        // The text is emptied when the amount is not wanted, so that no earlier amount remains.
        // currencyAmount holds the number in both cases.
        currencyAmountText.Text = showAmount ? "x" + Numbers.Format(amount) : "";
        Finish(areCoins ? Rarity.Coins : Rarity.Gems);
    }

    public void SetupAsGenericObject(bool showBackground, Sprite? icon, Rarity rarity)
    {
        Begin(showBackground);
        genericObjectIcon.Sprite = icon;
        genericObjectContainer.Active = true;
        // The colours are applied here because Finish returns early without a background, and this
        // tile should get them in either case. Finish then receives None, which prevents a second
        // pass. The two hair methods do the same.
        backgroundColorController.ApplyColors(rarity);
        Finish(Rarity.None);
    }

    public void SetupAsHairColor(bool showBackground, Color hairColor, Rarity rarity)
    {
        Begin(showBackground);
        hairColorIcon.Tint = hairColor;
        // The image's own object serves as the container here, and Clear hides it like the others.
        hairColorIcon.Owner.Active = true;
        backgroundColorController.ApplyColors(rarity);
        Finish(Rarity.None);
    }

    /// <summary>Shows a hair style on a stand, in the player's hair colour.</summary>
    public void SetupAsHairStyle(bool showBackground, AvatarHairStyleData style, Rarity rarity)
    {
        Begin(showBackground);
        HairStyle.Show(style);
        HairStyle.Owner.Active = true;
        backgroundColorController.ApplyColors(rarity);
        Finish(Rarity.None);
    }

    /// <summary>
    /// Dims three icons at once, so it does not matter which of them is visible. The setup methods
    /// do not reset the opacity, so a tile that is used again stays at 0.5 until SetAsNormal is
    /// called.
    /// </summary>
    public void SetAsNoAvailable() => hairColorIcon.Opacity = genericObjectIcon.Opacity = HairStyleFade.Opacity = Unavailable;

    public void SetAsNormal() => hairColorIcon.Opacity = genericObjectIcon.Opacity = HairStyleFade.Opacity = 1;

    /// <summary>
    /// None is the value that OnEnabled reads as "no currency". With the clothing gone as well,
    /// enabling the tile afterwards restores nothing.
    /// </summary>
    public void ForceRemoveReferences() => (currentClotheData, currentClotheBoxData, currencyType) = (null, null, CurrencyType.None);

    protected override void OnEnabled()
    {
        // The currency is tested before the clothing. On a tile that has not been set up both
        // tests fail, and nothing is drawn.
        if (currencyType != CurrencyType.None) SetUpAsCurrency(currencyType, currencyAmount, currentShowBackground, showAmount: true);
        else if (currentClotheData != null) SetupAsClothe(currentClotheData, currentShowBackground, Rarity.None);
    }

    protected override void OnDisabled()
    {
        Clear();
        // Without this flag the data stays, and the next OnEnabled can bring the content back.
        if (clearOnDisable) ForceRemoveReferences();
    }

    private void Begin(bool showBackground)
    {
        Clear();
        currentShowBackground = showBackground;
    }

    private void Clear()
    {
        // The container of a new kind of content must be added to this list, or it would stay
        // visible behind whatever is shown next.
        foreach (var container in (ReadOnlySpan<SceneObject>)[clothesContainer, clotheBoxContainer, currencyContainer,
            randomClothesContainer, genericObjectContainer, hairColorIcon.Owner, HairStyle.Owner]) container.Active = false;
        // Also stops animations that are still running and shrinks the ornaments to zero, so a
        // tile that is refilled halfway starts its animation from the beginning.
        backgroundAnimation.ResetToInitialState();
    }

    private void ShowBox(Sprite? icon, Rarity rarity)
    {
        clotheBoxImage.Sprite = icon;
        clotheBoxContainer.Active = true;
        Finish(rarity);
    }

    /// <param name="colors">Rarity whose colours the background gets. None keeps the current colours.</param>
    private void Finish(Rarity colors)
    {
        // Without a background the ornaments stay at scale zero, as Clear left them.
        if (!currentShowBackground) return;
        // The test also avoids the warning that ApplyColors logs for None.
        if (colors != Rarity.None) backgroundColorController.ApplyColors(colors);
        backgroundAnimation.ActivateAnimation();
    }
}
