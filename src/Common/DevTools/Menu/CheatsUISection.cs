namespace Fernhallow;

/// <summary>Base of the pages in the testers' menu.</summary>
public abstract class CheatsUISection : Component
{
    /// <summary>Name of the page in the list of pages.</summary>
    public abstract string name { get; }

    public event Action<string>? onResultChanged;

    public void NotifyResult(string result) => onResultChanged.Raise(result);

    public virtual void Enable() => Owner.Active = true;

    public virtual void Disable() => Owner.Active = false;

    protected override void OnCreated() => Listen(() => CheatsManager.OnResultNotifyCheatSystem += NotifyResult,
        () => CheatsManager.OnResultNotifyCheatSystem -= NotifyResult);
}
