namespace Fernhallow;

/// <summary>A tool that <see cref="Zelt"/> and <see cref="ZeltManager"/> initialise. <see cref="Init"/> may be called twice.</summary>
public abstract class ZeltToolManager : Component
{
    public abstract void Init();
}
