namespace Fernhallow.Wardrobe;

/// <summary>What an offer costs: a green plate for coins, a golden one for gems.</summary>
public sealed class PriceTag : Component
{
    public required SceneObject Coins { get; init; }
    public required Label CoinsText { get; init; }
    public required SceneObject Gems { get; init; }
    public required Label GemsText { get; init; }

    /// <summary>Nothing is shown for a currency in which nobody pays.</summary>
    public void Show(CurrencyType currency, int price)
    {
        (Coins.Active, Gems.Active) = (currency == CurrencyType.Coins, currency == CurrencyType.Gems);
        (currency == CurrencyType.Gems ? GemsText : CoinsText).Text = Numbers.Of(price);
    }

    public void Hide() => Coins.Active = Gems.Active = false;

    internal static SceneObject Compose(RectLayout rect)
    {
        var coins = Plate(UiLook.Primary, "icon-coin", "", RectLayout.Fill());
        var gems = Plate(UiLook.Secondary, "icon-gem", "", RectLayout.Fill());
        return Ui.Area("Price", rect, coins.Hidden(), gems.Hidden())
            .With(new PriceTag { Coins = coins, CoinsText = coins.Label(), Gems = gems, GemsText = gems.Label() });
    }

    /// <summary>Looks like a button, and hands its touches to the card out of which it hangs.</summary>
    internal static SceneObject Plate(UiLook look, string? icon, Words words, RectLayout rect)
    {
        var plate = Ui.Area("Plate", rect, Ui.Heading(words, RectLayout.Fill(icon == null ? 16 : 56, 7, 18, 18), 26));
        plate.Components.Add(new Image { Picture = Pictures.Get("ui-button-" + look.ToString().ToLowerInvariant()) });
        if (icon != null) plate.Children.Add(Ui.Picture(icon, RectLayout.At(0, 0.5f, 42, 42, 13, 6)));
        return plate;
    }
}
