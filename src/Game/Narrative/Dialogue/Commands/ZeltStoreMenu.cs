/*
 * Fills a menu with answers built from a store's goods, its services and free options, in that
 * order, then lets the block go on. OnEnter asks the store for each thing, Offer decides whether
 * it is listed and with what text, and Add works out target, visibility and look. Goods and
 * services need an offer from the store; generic options don't.
 */
namespace Fernhallow.Narrative;

/// <summary>Offers the things of a store as answers that carry their price, and some answers besides.</summary>
public sealed class ZeltStoreMenu : Command
{
    /// <summary>
    /// Listeners are static and would outlive a restart, so they are dropped there.
    /// </summary>
    private static readonly ResetAtRestart _reset = new(static () => onEnableMultiMenu = null);

    public static event Action? onEnableMultiMenu;

    public string Store { get; set; } = "";
    public string MenuTitle { get; set; } = "";
    public List<ListContainer> ItemIds { get; set; } = [];
    public List<ListContainer> ServicesIds { get; set; } = [];
    public List<ListContainer> GenericOptions { get; set; } = [];
    public string SelectedDialog { get; set; } = "";

    /// <summary>Looks of the answers, counted from 1; 0 for the first one.</summary>
    public int GenericDialogPrefab { get; set; }

    /// <inheritdoc cref="GenericDialogPrefab"/>
    public int PremiumDialogPrefab { get; set; }

    public override string Summary => Store.Length == 0 ? "Error: No store selected" : $"Store: \"{Store}\" "
        + Counted(ItemIds, "Items") + Counted(ServicesIds, "Services") + Counted(GenericOptions, "Generic options");

    public override IEnumerable<string> TargetBlocks =>
        ItemIds.Concat(ServicesIds).Concat(GenericOptions).Select(static o => o.Block).Where(static b => b.Length > 0);

    public override void OnEnter()
    {
        if (SelectedDialog.Length > 0) MenuDialog.ActiveMenuDialog = NarrativeAssets.GetMenuDialog(SelectedDialog);
        if (MenuDialog.GetMenuDialog() is { } menu)
        {
            if (MenuTitle.Length > 0) menu.SetTitle(Fill(MenuTitle));
            var store = DialogueStores.Find(Store);
            foreach (var option in ItemIds) Offer(menu, option, store?.Offer(option.ItemIds, isProduct: true));
            // A service can be bought again and again: clearing IsOwned keeps it from being
            // dropped as owned and makes it carry its price each time.
            foreach (var option in ServicesIds)
                Offer(menu, option, store?.Offer(option.ItemIds, isProduct: false) is { } service ? service with { IsOwned = false }
                : null);
            // These are added even when no store was found.
            foreach (var option in GenericOptions)
            {
                Add(menu, option, Fill(option.Text), GenericDialogPrefab);
                onEnableMultiMenu.Raise();
            }
        }
        Continue();
    }

    private static string Counted(List<ListContainer> options, string what) => options.Count > 0 ? $"({options.Count} {what})" : "";

    private void Offer(MenuDialog menu, ListContainer option, StoreOffer? offer)
    {
        // A null offer, from a missing store or an unknown thing, is skipped like an unavailable
        // one. Owned things stay only with ShowIfUnlocked.
        if (offer is not { IsAvailable: true } || (offer.IsOwned && !option.ShowIfUnlocked)) return;
        var text = Fill(option.Text).Replace("<Name>", offer.Name).Replace("<Description>", offer.Description);
        // With the default text, a lamp described as "Warm" for "30 Coins" becomes "Lamp -
        // Warm<price>30 Coins</price>"; once owned it is just "Lamp - Warm" and takes the generic
        // look.
        Add(menu, option, offer.IsOwned ? text : $"{text}<price>{offer.Price}</price>", offer.IsOwned ? GenericDialogPrefab
            : PremiumDialogPrefab);
    }

    private void Add(MenuDialog menu, ListContainer option, string text, int look)
    {
        var target = Find(option.Block);
        // HideIfVisited needs a target block that has run at least once; an option whose block
        // isn't found is not hidden by it.
        var hide = option.HideThisOption || (option.HideIfVisited && target is { ExecutionCount: > 0 });
        // Looks count from 1 but the menu takes an index from 0. An option's own 3 gives 2; with 0
        // the command's look counts, and if that is 0 too, Max turns −1 into 0.
        menu.AddOption(text, option.Interactable, hide, target, Math.Max(0, (option.DialogPrefab > 0 ? option.DialogPrefab : look) - 1),
            ParentBlock);
    }
}
