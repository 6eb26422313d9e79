namespace Fernhallow;

/// <summary>What a code does, as a record. Testers' services write <see cref="CheatDefinition.cheat"/>.</summary>
public sealed record CheatStructure(IReadOnlyList<CheatStructure.Variable> variables, IReadOnlyList<CheatStructure.Method> methods)
{
    public sealed record Variable(string idVariable, string value, int operation);

    public sealed record Method(string nameString, string idMethod, IReadOnlyList<Parameter> parameters);

    public sealed record Parameter(string type, string value);
}
