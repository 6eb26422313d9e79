namespace Fernhallow;

/// <summary>The window in which resources get better.</summary>
public sealed class ResourceUpgradeUI : MenuWindow
{
    /// <summary>Under so many rows there is room for a view of the village.</summary>
    private const int Few = 4;

    private const float HeightOfRow = 138;

    private Subscription? _tutorial;

    public required SceneObject _ParentTransform { get; init; }
    public required ScrollReset _ScrollReset { get; init; }
    public required ScrollView Scroll { get; init; }
    public required SceneObject Village { get; init; }

    /// <summary>Of the panel, with more rows than fit.</summary>
    public required Vector2 Size { get; init; }

    private static PrefabPool Rows => PoolManager.Instance.GetPrefabPool(PoolKeys.UpgradeResourceUI);

    public override void Show(float animationTime, UITransitionType animationType, float showDelay, Action? OnComplete = null)
    {
        base.Show(animationTime, animationType, showDelay, OnComplete);
        SetResourcesUpgrades();
        _tutorial?.Dispose();
        // The tap that opens the window begins the step in which an upgrade is free.
        _tutorial = Listen(TutorialManager.Blocks[TutorialKeys.UpgradeResource],
            b => b.onTrigger += SetResourcesUpgrades, b => b.onTrigger -= SetResourcesUpgrades);
        _ScrollReset.ForceReset();
    }

    public override void Hide(float animationTime, UITransitionType animationType, Action? OnComplete = null)
    {
        base.Hide(animationTime, animationType, OnComplete);
        _tutorial?.Dispose();
        Rows.DespawnAll();
    }

    private void SetResourcesUpgrades()
    {
        Rows.DespawnAll(); // it may be shown again while it is still closing
        var finished = TutorialManager.Finished(TutorialKeys.UpgradeResourceFinalDialogue);
        var resources = ResourcesManager.Instance!;
        foreach (var (i, resource) in resources.SavedData.ResourceUpgradeList.Index())
        {
            if (resources.GetBuildingDataByResourceID(resource.ResourceID) is not { } building) continue;
            var thing = Rows.Spawn();
            thing.SetParent(_ParentTransform, keepWorld: false);
            thing.SiblingIndex = _ParentTransform.Children.Count - 1;
            thing.Transform.Scale = Vector2.One;
            var row = thing.Get<ResourceUpgradeBarObject>()!;
            row.SetData(building, resource);
            if (i > 0 && !finished) row.SetInteractableButton(false);
        }
        Scroll.Enabled = finished;
        var count = resources.SavedData.ResourceUpgradeList.Count;
        Village.Active = count <= Few;
        // One good alone would get lost on so much paper.
        TargetRectTransform.Owner.Rect = Ui.Middle(Size - new Vector2(0, HeightOfRow * Math.Max(0, Few - Math.Max(1, count))));
    }
}
