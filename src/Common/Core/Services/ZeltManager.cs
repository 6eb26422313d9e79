namespace Fernhallow;

/// <summary>Finds all tools when it is created, sets each up, and hands them out by their type.</summary>
public sealed class ZeltManager : Component
{
    private IReadOnlyList<ZeltToolManager> _managers = [];

    /// <summary>Null as long as no loaded scene has one.</summary>
    public static ZeltManager? instance => Scenes.The<ZeltManager>();

    /// <summary>The first tool of a type, in the order in which they were found.</summary>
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
            catch (Exception fault)
            {
                Log.Failure(manager, fault); // the others start all the same
            }
        }
        Owner.KeepAcrossScenes();
    }
}
