/*
 * Mirrors a saved flag in two lists of objects: one is active while the flag is true, the other
 * while it is false. SetActived writes the flag, refreshes the objects and then raises the
 * matching event. OnEnabled only refreshes, so showing a saved state raises no event.
 */
namespace Fernhallow;

/// <summary>Shows one of two sets of objects, depending on a saved flag.</summary>
public sealed class ActivableBuilding : Component
{
    public event Action<ActivableBuilding>? OnActivate;
    public event Action<ActivableBuilding>? OnDeactivate;

    /// <summary>Saved variable with the flag, as "Collection:name" or as its id.</summary>
    public string IsActiveSaveKey { get; set; } = "";
    public IReadOnlyList<SceneObject> ActivedObjects { get; init; } = [];
    public IReadOnlyList<SceneObject> DeactivedObjects { get; init; } = [];

    /// <summary>
    /// Setting this only writes the saved variable. SetActived also updates the objects and raises
    /// the event.
    /// </summary>
    public bool IsActived
    {
        get => SaveManager.GetPersistentVariable(IsActiveSaveKey, false);
        set => SaveManager.SetPersistentVariable(IsActiveSaveKey, value);
    }

    public void SetActived(bool actived)
    {
        if (IsActived == actived) return;
        IsActived = actived;
        HandleActivedObjects();
        (actived ? OnActivate : OnDeactivate).Raise(this);
    }

    public void HandleActivedObjects()
    {
        var actived = IsActived;
        foreach (var sceneObject in ActivedObjects) sceneObject.Active = actived;
        foreach (var sceneObject in DeactivedObjects) sceneObject.Active = !actived;
    }

    protected override void OnEnabled() => HandleActivedObjects();
}
