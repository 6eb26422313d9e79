namespace Fernhallow;

/// <summary>
/// Handles the player's choice of an answer. The parameters hold the text and the price of the answer, and the seconds that the player
/// needed.
/// </summary>
public delegate void OnButtonPressed(string eventName, Flowchart flowchart, Block block, Dictionary<string, string> parameters);

/// <summary>One answer in a <see cref="MenuDialog"/>. It is on the same object as its <see cref="Button"/>.</summary>
public sealed class MenuDialogButton : Component
{
    private MenuDialogConfiguration? config;
    private DateTime configTime;

    public static event OnButtonPressed? onButtonPress;

    public Label Title { get; init; } = null!; // this and the next two properties are set in DialogTemplates
    public Group Group { get; init; } = null!;
    public SceneObject? PriceTag { get; init; }
    public Label? PriceText => PriceTag?.Children[0].Label();
    public string menuType { get; init; } = "Normal";

    public void ConfigMenuButton(MenuDialogConfiguration configuration)
    {
        (config, configTime) = (configuration, NTimeManager.CurrentTime);
        var button = Owner.Get<Button>()!;
        button.ClearListeners();
        button.Clicked += MenuDialogButtonOnClick;
    }

    public void MenuDialogButtonOnClick()
    {
        if (config is not { } answer) return;
        Zelt.AudioManager?.PlaySoundOneShotByName("Answer_SFX_UI");
        var eventParameters = new Dictionary<string, string>
        {
            ["Type"] = menuType,
            ["Cost"] = answer.Cost.Length == 0 ? "0" : answer.Cost,
            ["TimeTaken"] = (NTimeManager.CurrentTime - configTime).Seconds.ToInvariant(),
            ["QuestionText"] = answer.QuestionText,
            ["ResponseText"] = Title.Text,
            ["TargetBlock"] = answer.DialogActionTargetBlock?.Name ?? "",
        };
        if (answer.CommandParentBlock is { } block) onButtonPress.Raise(l =>
            l("Menu_" + block.Name, block.Flowchart, block, eventParameters));
        answer.Call?.Invoke();
    }

    /// <summary>Fades the answer in after a delay in seconds, so that the answers appear one after another.</summary>
    internal void Appear(float delay)
    {
        Group.Opacity = 0;
        Group.FadeTo(1, 0.25f, delay).Unscaled();
        Group.Owner.Transform.Scale = new Vector2(0.9f);
        Group.Owner.Transform.ScaleTo(Vector2.One, 0.25f, delay).With(Ease.OutBack).Unscaled();
    }

    /// <summary>Shows the price of the answer. If the price has several currencies, each of them gets a tag of its own.</summary>
    internal void ShowPrice(IReadOnlyList<(string Amount, string Currency)> prices)
    {
        PriceTag?.Active = prices.Count > 0;
        if (PriceTag == null || prices.Count == 0) return;
        Write(PriceTag, prices[0]);
        for (var i = 1; i < prices.Count; i++)
        {
            var tag = DialogTemplates.Price(place: i);
            Write(tag, prices[i]);
            Owner.Children.Add(tag);
        }
        Title.Owner.Rect = DialogTemplates.RectBesidePrices(prices.Count);
    }

    private static void Write(SceneObject tag, (string Amount, string Currency) price)
    {
        tag.Children[0].Label().Text = price.Amount;
        tag.Children[1].Get<Image>()!.Sprite = Sprites.Get(price.Currency == nameof(CurrencyType.Gems) ? "icon-gem" : "icon-coin");
    }
}
