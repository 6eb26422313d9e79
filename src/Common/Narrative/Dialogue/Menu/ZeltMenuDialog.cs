using System.Text.RegularExpressions;

namespace Fernhallow;

/// <summary>The village's menu with the answers of a dialogue. The back key does nothing while the menu is open.</summary>
public sealed partial class ZeltMenuDialog : MenuDialog
{
    private const float SecondsBetweenOptions = 0.07f;

    private Canvas? _canvas;

    /// <summary>The layout of the answers while the question comes from a speaker, whose figure stands beside the words.</summary>
    public required RectLayout PlaceForSpeaker { get; init; }

    /// <summary>The layout of the answers while the question comes from the narrator, whose words stand in the middle.</summary>
    public required RectLayout PlaceForNarrator { get; init; }

    public Canvas canvas => _canvas ??= Owner.Get<Canvas>()!;

    protected override void Configure(SceneObject option, string text, Block? targetBlock, Block? parentBlock)
    {
        var price = Price().Match(text);
        var words = price.Success ? text.Remove(price.Index, price.Length).Trim() : text;
        var button = option.Get<MenuDialogButton>()!;
        button.Title.Text = words;
        var amounts = price.Groups["amount"].Captures.Select(static c => c.Value).ToArray();
        button.ShowPrice([.. amounts.Zip(price.Groups["currency"].Captures.Select(static c => c.Value))]);
        var dialog = SayDialog.Shown.FirstOrDefault();
        Options.Rect = dialog is { NameText: null } ? PlaceForNarrator : PlaceForSpeaker;
        var question = dialog?.StoryText.Text ?? "";
        button.ConfigMenuButton(new MenuDialogConfiguration(string.Join(", ", amounts), () => Pick(targetBlock), parentBlock,
            targetBlock, question));
        button.Appear(ShownOptions.Count * SecondsBetweenOptions);
    }

    /// <summary>Finds the price in an answer's text, such as "30 Coins" or "30 Coins, 5 Gems" between price tags.</summary>
    [GeneratedRegex(@"<price>(?:(?:, )?(?<amount>\d+) ?(?<currency>\w*))*</price>")]
    private static partial Regex Price();
}
