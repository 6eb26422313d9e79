namespace Fernhallow;

/// <summary>Finds all tools when it is created, initialises them, and returns them by type.</summary>
public sealed class ZeltManager : Component
{
    private IReadOnlyList<ZeltToolManager> _managers = [];

    /// <summary>The manager, or null if no loaded scene has one.</summary>
    public static ZeltManager? instance => Scenes.The<ZeltManager>();

    /// <summary>Returns the first tool of a type that was found, or null if there is none.</summary>
    public static T? GetManager<T>() where T : ZeltToolManager => instance?._managers.OfType<T>().FirstOrDefault();

    protected override void OnCreated()
    {
        _managers = Scenes.FindAll<ZeltToolManager>();
        foreach (var manager in _managers)
        {
            Log.Info(manager.ToString());
            try
            {
                manager.Init();
            }
            catch (Exception exception)
            {
                Log.Failure(manager, exception); // caught, so that the other tools start anyway
            }
        }
        Owner.KeepAcrossScenes();
    }
}
