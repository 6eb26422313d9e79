using System.Text.Json.Serialization;

namespace Fernhallow;

/// <summary>Offers the products and services of a store as answers with prices. The menu can also have answers without a price.</summary>
public sealed class ZeltStoreMenu : Command, ILocalizableText
{
    private const string Name = "<Name>";

    public static event Action? onEnableMultiMenu;

    public string Store { get; set; } = "";
    public string MenuTitle { get; set; } = "";
    public MasterList ItemIds { get; set; } = [];
    public MasterList ServicesIds { get; set; } = [];
    public MasterList GenericOptions { get; set; } = [];
    public string SelectedDialog { get; set; } = "";

    /// <summary>The menu to use instead of <see cref="SelectedDialog"/>. Only flowcharts that are built in code set it.</summary>
    [JsonIgnore]
    public MenuDialog? setMenuDialog { get; set; }

    /// <summary>Number of the template for answers without a price, counted from 1. 0 means the first template.</summary>
    public int GenericDialogPrefab { get; set; }

    /// <summary>Number of the template for answers with a price, counted from 1. 0 means the first template.</summary>
    public int PremiumDialogPrefab { get; set; }

    /// <summary>
    /// Whether answers with <see cref="ListContainer.ShowIfUnlocked"/> use the template for answers with a price until the player owns the
    /// item, and then the template for answers without a price. If false, they always use a third template.
    /// </summary>
    public bool AdBehave { get; set; }

    string ILocalizableText.StandardText { get => MenuTitle; set => MenuTitle = value; }

    string ILocalizableText.Description => MenuTitle;

    string ILocalizableText.StringId => $"MENU.{Flowchart.LocalizationId}.{ItemId.ToInvariant()}";

    public override string Summary => Store.Length == 0 ? "Error: No store selected" : $"Store: \"{Store}\" "
        + DescribeOptions(ItemIds, "Items") + DescribeOptions(ServicesIds, "Services") + DescribeOptions(GenericOptions, "Generic options");

    public override IEnumerable<string> TargetBlocks =>
        ItemIds.Concat(ServicesIds).Concat(GenericOptions).Select(static o => o.Block).Where(static b => b.Length > 0);

    public override void OnEnter()
    {
        if (setMenuDialog != null) MenuDialog.ActiveMenuDialog = setMenuDialog;
        else if (SelectedDialog.Length > 0) MenuDialog.ActiveMenuDialog = NarrativeAssets.GetMenuDialog(SelectedDialog);
        if (MenuDialog.GetMenuDialog() is { } menu)
        {
            if (MenuTitle.Length > 0) menu.SetTitle(Fill(MenuTitle));
            var store = DialogueStores.Find(Store);
            foreach (var option in ItemIds) OfferProduct(menu, option, store?.Offer(option.ItemIds, isProduct: true));
            foreach (var option in ServicesIds)
            {
                if (store?.Offer(option.ItemIds, isProduct: false) is { IsAvailable: true } offer)
                    Add(menu, option, FormatPricedOption(option, offer), TemplateIndexOf(option, PremiumDialogPrefab));
            }
            foreach (var option in GenericOptions)
            {
                var text = Fill(option.Text);
                if (text.Contains(Name)) text = text.Replace(Name, Localization.Get(option.Text));
                Add(menu, option, text, TemplateIndexOf(option, GenericDialogPrefab));
                onEnableMultiMenu.Raise();
            }
        }
        Continue();
    }

    private static string DescribeOptions(List<ListContainer> options, string what) => options.Count > 0 ? $"({options.Count} {what})" : "";

    private void OfferProduct(MenuDialog menu, ListContainer option, StoreOffer? offer)
    {
        if (offer is not { IsAvailable: true } || (option.HideUseless && !offer.HasUse)) return;
        if ((option.ForOwner ? !offer.IsFull : offer.IsFull && !option.ShowIfUnlocked)) return;
        var look = TemplateIndexOf(option, option.ForOwner ? GenericDialogPrefab : PremiumDialogPrefab);
        // This is the template after the one for answers without a price, because GenericDialogPrefab counts from 1 and the index from 0.
        if (option.ShowIfUnlocked && !AdBehave) look = GenericDialogPrefab;
        else if (option.ShowIfUnlocked && offer.IsOwned) look = GenericDialogPrefab - 1;
        Add(menu, option, offer.IsFull ? FormatOption(option, offer) : FormatPricedOption(option, offer), look);
    }

    private string FormatOption(ListContainer option, StoreOffer offer) => Fill(option.Text)
        .Replace(Name, offer.Name, StringComparison.Ordinal).Replace("<Description>", offer.Description, StringComparison.Ordinal);

    private string FormatPricedOption(ListContainer option, StoreOffer offer) =>
    $"{FormatOption(option, offer)}<price>{offer.Price}</price>";

    /// <summary>
    /// Returns the index of an answer's template. This is the answer's own template if one is set, and otherwise the template for this kind
    /// of answer.
    /// </summary>
    /// <param name="kindTemplate">Number of the template for this kind of answer, counted from 1.</param>
    private static int TemplateIndexOf(ListContainer option, int kindTemplate) =>
        Math.Max(0, (option.DialogPrefab > 0 ? option.DialogPrefab : kindTemplate) - 1);

    private void Add(MenuDialog menu, ListContainer option, string text, int template)
    {
        var target = Find(option.Block);
        var hide = option.HideThisOption.Get(Flowchart) || (option.HideIfVisited && target is { ExecutionCount: > 0 });
        menu.AddOption(text, option.Interactable.Get(Flowchart), hide, target, template, ParentBlock);
    }
}
