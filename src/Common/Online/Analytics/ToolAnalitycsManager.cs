namespace Fernhallow;

/// <summary>Gives access to the analytics service as soon as it is ready.</summary>
public sealed class ToolAnalitycsManager : ZeltToolManager
{
    public FirebaseManager? firAnalytics { get; set; }

    public FirebaseManager? FirAnalytics => FirebaseManager.analyticsInitialized ? firAnalytics : null;

    public override void Init() => firAnalytics ??= Scenes.Find<FirebaseManager>();
}
