namespace Fernhallow;

/// <summary>Gives the statistics service, once it is ready.</summary>
public sealed class ToolAnalitycsManager : ZeltToolManager
{
    public FirebaseManager? firAnalytics { get; set; }

    public FirebaseManager? FirAnalytics => FirebaseManager.analyticsInitialized ? firAnalytics : null;

    public override void Init() => firAnalytics ??= Scenes.Find<FirebaseManager>();
}
