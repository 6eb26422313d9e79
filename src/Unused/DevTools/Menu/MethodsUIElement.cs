namespace Fernhallow;

/// <summary>Placeholder for a row with several commands. At present each command has its own row: <see cref="MethodUIElement"/>.</summary>
public sealed class MethodsUIElement : Component
{
    public void Initialize(CheatMethodInfo method) { }
}
