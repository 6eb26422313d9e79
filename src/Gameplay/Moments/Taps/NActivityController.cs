namespace Fernhallow;

/// <summary>Activity that stands in the village or in a story scene.</summary>
public class NActivityController : Component
{
    public required NActivityData data { get; init; }

    /// <summary>Reaction to taps, or null if the activity is only there to look at.</summary>
    public NInteractionControllerBase? interactionController { get; init; }

    /// <summary>
    /// Whether the activity sorts its groups by their depth. False in the village, which sorts all objects by the position of their foot.
    /// </summary>
    public bool useAutoSorting { get; private set; } = true;

    /// <summary>Value that moves the whole activity to the front when it is sorted.</summary>
    public float fakeOffset { get; init; }
    public bool isTutorial { get; init; }

    public int Id => data.id;

    /// <summary>
    /// Creates the activity from its template, and uses up the items that it consumes. Each item is used up only once until the data of the
    /// scene is reset.
    /// </summary>
    public NActivityController GenerateInstance(SceneObject parent)
    {
        var instance = data.Prefab!.Instantiate(parent).Get<NActivityController>()!;
        if (!data.exclusions.HasConsumableItems || data.scene?.runtimeData is not { } scene) return instance;
        foreach (var item in data.exclusions.consumableItems.Select(static c => c.itemData).OfType<InventoryItemData>())
        {
            if (scene.UsedItems.Contains(item.ID)) continue;
            item.SetAmount(item.GetAmount() - 1);
            scene.AddUsedItem(item.ID);
        }
        return instance;
    }

    public void SetAutoSorting(bool autoSorting) => useAutoSorting = autoSorting;

    public void Sort()
    {
        if (isTutorial || !useAutoSorting) return;
        foreach (var group in Owner.GetBelow<SortingGroup>()) group.Order = (int)((fakeOffset - group.Owner.Transform.WorldDepth) * 10);
    }

    protected override void OnCreated()
    {
        Sort();
        interactionController?.Init();
    }
}
