namespace Fernhallow;

/// <summary>An activity that stands in the village or in a story scene.</summary>
public class NActivityController : Component
{
    public required NActivityData data { get; init; }

    /// <summary>What a tap does; none for what is only looked at.</summary>
    public NInteractionControllerBase? interactionController { get; init; }

    /// <summary>Orders its groups by their depth. Off in the village, where the foot of everything decides.</summary>
    public bool useAutoSorting { get; private set; } = true;

    /// <summary>Moves the whole activity to the front.</summary>
    public float fakeOffset { get; init; }
    public bool isTutorial { get; init; }

    public int Id => data.id;

    /// <summary>Makes an activity from this template, and uses up the items that it consumes, each once until the scene forgets.</summary>
    public NActivityController GenerateInstance(SceneObject parent)
    {
        var made = data.Prefab!.Instantiate(parent).Get<NActivityController>()!;
        if (!data.exclusions.HasConsumableItems || data.scene?.runtimeData is not { } scene) return made;
        foreach (var item in data.exclusions.consumableItems.Select(static c => c.itemData).OfType<InventoryItemData>())
        {
            if (scene.UsedItems.Contains(item.ID)) continue;
            item.SetAmount(item.GetAmount() - 1);
            scene.AddUsedItem(item.ID);
        }
        return made;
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
