namespace Fernhallow;

/// <summary>Window in which the player upgrades goods.</summary>
public sealed class ResourceUpgradeUI : MenuWindow
{
    /// <summary>Largest number of rows that leaves enough room for a picture of the village below the rows.</summary>
    private const int MaxRowsWithPicture = 4;

    private const float HeightOfRow = 138;

    private Subscription? _tutorial;

    public required SceneObject _ParentTransform { get; init; }
    public required ScrollReset _ScrollReset { get; init; }
    public required ScrollView Scroll { get; init; }
    public required SceneObject Village { get; init; }

    /// <summary>Size of the window when the list is longer than the window.</summary>
    public required Vector2 Size { get; init; }

    private static PrefabPool Rows => PoolManager.Instance.GetPrefabPool(PoolKeys.UpgradeResourceUI);

    public override void Show(float animationTime, UITransitionType animationType, float showDelay, Action? OnComplete = null)
    {
        base.Show(animationTime, animationType, showDelay, OnComplete);
        SetResourcesUpgrades();
        _tutorial?.Dispose();
        // The tap that opens the window also starts the tutorial step in which an upgrade is free. The rows must then show the new price.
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
        Rows.DespawnAll(); // the old rows are still there if the window is shown again while it is closing
        var finished = TutorialManager.Finished(TutorialKeys.UpgradeResourceFinalDialogue);
        var resources = ResourcesManager.Instance!;
        foreach (var (i, resource) in resources.SavedData.ResourceUpgradeList.Index())
        {
            if (resources.GetBuildingDataByResourceID(resource.ResourceID) is not { } building) continue;
            var rowObject = Rows.Spawn();
            rowObject.SetParent(_ParentTransform, keepWorld: false);
            rowObject.SiblingIndex = _ParentTransform.Children.Count - 1;
            rowObject.Transform.Scale = Vector2.One;
            var row = rowObject.Get<ResourceUpgradeBarObject>()!;
            row.SetData(building, resource);
            if (i > 0 && !finished) row.SetInteractableButton(false);
        }
        Scroll.Enabled = finished;
        var count = resources.SavedData.ResourceUpgradeList.Count;
        Village.Active = count <= MaxRowsWithPicture;
        // The window is only as high as its rows, because a single row would look lost in a large window.
        TargetRectTransform.Owner.Rect =
            Ui.Middle(Size - new Vector2(0, HeightOfRow * Math.Max(0, MaxRowsWithPicture - Math.Max(1, count))));
    }
}
