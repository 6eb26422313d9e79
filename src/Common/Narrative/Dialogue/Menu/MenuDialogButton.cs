namespace Fernhallow;

/// <summary>Hears which answer a player gave, where, and how soon.</summary>
public delegate void OnButtonPressed(string eventName, Flowchart flowchart, Block block, Dictionary<string, string> parameters);

/// <summary>One answer to choose. It stands beside its <see cref="Button"/>.</summary>
public sealed class MenuDialogButton : Component
{
    private MenuDialogConfiguration? config;
    private DateTime configTime;

    public static event OnButtonPressed? onButtonPress;

    public Label Title { get; init; } = null!; // composed with it, like the rest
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
        var told = new Dictionary<string, string>
        {
            ["Type"] = menuType,
            ["Cost"] = answer.Cost.Length == 0 ? "0" : answer.Cost,
            ["TimeTaken"] = (NTimeManager.CurrentTime - configTime).Seconds.ToInvariant(),
            ["QuestionText"] = answer.QuestionText,
            ["ResponseText"] = Title.Text,
            ["TargetBlock"] = answer.DialogActionTargetBlock?.Name ?? "",
        };
        if (answer.CommandParentBlock is { } block) onButtonPress.Raise(l => l("Menu_" + block.Name, block.Flowchart, block, told));
        answer.Call?.Invoke();
    }

    /// <summary>Rises into its place after the answers before it.</summary>
    internal void Appear(float delay)
    {
        Group.Opacity = 0;
        Group.FadeTo(1, 0.25f, delay).Unscaled();
        Group.Owner.Transform.Scale = new Vector2(0.9f);
        Group.Owner.Transform.ScaleTo(Vector2.One, 0.25f, delay).With(Ease.OutBack).Unscaled();
    }

    /// <summary>What costs coins and gems has a tag for each, side by side.</summary>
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
