namespace Fernhallow;

/// <summary>
/// Effects of a cheat code: the variables that it changes, and the methods that it calls. The services for testers use
/// <see cref="CheatDefinition.cheat"/> instead.
/// </summary>
public sealed record CheatStructure(IReadOnlyList<CheatStructure.Variable> variables, IReadOnlyList<CheatStructure.Method> methods)
{
    public sealed record Variable(string idVariable, string value, int operation);

    public sealed record Method(string nameString, string idMethod, IReadOnlyList<Parameter> parameters);

    public sealed record Parameter(string type, string value);
}
