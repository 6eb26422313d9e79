namespace Fernhallow;

/// <summary>A tool of the service locator. Its set-up may be called twice.</summary>
public abstract class ZeltToolManager : Component
{
    public abstract void Init();
}
