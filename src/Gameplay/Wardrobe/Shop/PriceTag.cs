namespace Fernhallow;

/// <summary>Price of an offer, on a green plate for coins or a golden plate for gems.</summary>
public sealed class PriceTag : Component
{
    /// <summary>
    /// Text style of a price that the player can't pay. It is dark, because the usual grey would be hard to read on green and gold.
    /// </summary>
    private static readonly TextStyle _flat = Ui.DisabledStyle with { Color = Color.Hex("#5A3428") };

    private (CurrencyType Currency, int Amount) _price;

    public required SceneObject Coins { get; init; }
    public required Label CoinsText { get; init; }
    public required SceneObject Gems { get; init; }
    public required Label GemsText { get; init; }

    public required Image _Outline { get; init; }
    public required Image _Background { get; init; }

    /// <summary>Colours of the plate for a price in coins.</summary>
    public Color _BasicBackgroundColor { get; init; } = Color.Hex("#9CD763");
    public Color _BasicOutlineColor { get; init; } = Color.Hex("#55903A");

    /// <summary>Colours of the plate for a price in gems.</summary>
    public Color _PremiumBackgroundColor { get; init; } = Color.Hex("#FFD46C");
    public Color _PremiumOutlineColor { get; init; } = Color.Hex("#C98425");

    /// <summary>Shows a price in coins or gems. For any other currency the plate is hidden.</summary>
    public void Show(CurrencyType currency, int price)
    {
        _price = (currency, price);
        Owner.Active = currency is CurrencyType.Coins or CurrencyType.Gems;
        var isPremium = currency == CurrencyType.Gems;
        (Coins.Active, Gems.Active) = (!isPremium, isPremium);
        (isPremium ? GemsText : CoinsText).Text = Numbers.Format(price);
        Tint();
    }

    public void Hide() => Owner.Active = false;

    protected override void OnEnabled()
    {
        Listen(CurrencyManager.Data, c => c.OnCoinsUpdated += OnMoney, c => c.OnCoinsUpdated -= OnMoney);
        Listen(CurrencyManager.Data, c => c.OnGemsUpdated += OnMoney, c => c.OnGemsUpdated -= OnMoney);
        Tint();
    }

    private void OnMoney(int balance) => Tint();

    /// <summary>Sets the colour of the plate for the currency. The number gets another style if the player can't pay the price.</summary>
    private void Tint()
    {
        (_Background.Tint, _Outline.Tint) = _price.Currency == CurrencyType.Gems ? (_PremiumBackgroundColor, _PremiumOutlineColor)
            : (_BasicBackgroundColor, _BasicOutlineColor);
        var isTooDear = WardrobePurse.CanAfford(_price.Currency, _price.Amount) == false;
        CoinsText.Style = GemsText.Style = isTooDear ? _flat : Ui.OutlinedStyle;
    }

    internal static SceneObject Compose(RectLayout rect)
    {
        var (outline, background) = (Layer("outline"), Layer("background"));
        background.Get<Image>()!.TakesTouches = true; // the plate extends beyond its card and must accept taps there, too
        var (coins, gems) = (Money("icon-coin"), Money("icon-gem"));
        return Ui.Container("Price", rect, outline, background, Layer("shine"), coins, gems).Hidden().With(new PriceTag
        {
            Coins = coins, CoinsText = coins.Label(), Gems = gems, GemsText = gems.Label(),
            _Outline = outline.Get<Image>()!, _Background = background.Get<Image>()!,
        });
    }

    /// <summary>Creates a plate that looks like a button. Taps on it go to the card below.</summary>
    internal static SceneObject Plate(ButtonStyle look, string? icon, UiText words, RectLayout rect)
    {
        var plate = Words(words, icon, rect);
        plate.Components.Add(new Image { Sprite = Sprites.Get("ui-button-" + look.ToString().ToLowerInvariant()) });
        return plate;
    }

    private static SceneObject Layer(string part) => Ui.StretchedImage("wardrobe-price/" + part, RectLayout.Fill());

    private static SceneObject Money(string icon) => Words("", icon, RectLayout.Fill());

    private static SceneObject Words(UiText words, string? icon, RectLayout rect)
    {
        var plate = Ui.Container("Plate", rect, Ui.Heading(words, RectLayout.Fill(icon == null ? 16 : 56, 7, 18, 18), 26));
        if (icon != null) plate.Children.Add(Ui.Image(icon, RectLayout.At(0, 0.5f, 42, 42, 13, 6)));
        return plate;
    }
}
