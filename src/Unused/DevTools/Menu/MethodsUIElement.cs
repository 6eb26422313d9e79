namespace Fernhallow;

/// <summary>A place for several commands in one row. So far each command has its own: <see cref="MethodUIElement"/>.</summary>
public sealed class MethodsUIElement : Component
{
    public void Initialize(CheatMethodInfo method) { }
}
