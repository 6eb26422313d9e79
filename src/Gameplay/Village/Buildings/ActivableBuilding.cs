namespace Fernhallow;

/// <summary>Shows one set of objects or another by a saved flag.</summary>
public sealed class ActivableBuilding : Component
{
    public event Action<ActivableBuilding>? OnActivate;
    public event Action<ActivableBuilding>? OnDeactivate;

    /// <summary>"Collection:name", or the id of the variable.</summary>
    public string IsActiveSaveKey { get; set; } = "";
    public IReadOnlyList<SceneObject> ActivedObjects { get; init; } = [];
    public IReadOnlyList<SceneObject> DeactivedObjects { get; init; } = [];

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
        foreach (var thing in ActivedObjects) thing.Active = actived;
        foreach (var thing in DeactivedObjects) thing.Active = !actived;
    }

    protected override void OnEnabled() => HandleActivedObjects();
}
