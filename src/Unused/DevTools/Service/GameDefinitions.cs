namespace Fernhallow;

/// <summary>How much of the game a service knows that lists its variables and commands. Ours doesn't: the game does it itself.</summary>
public sealed record GameDefinitionResponse(DefinitionsAmount? definition);

public sealed record DefinitionsAmount(int variables, int methods);

/// <summary>The list of one version, and which versions come before and after it.</summary>
public sealed record GameDefinitionData(string? prevVersion, string? nextVersion, GameDefinition? bundle);

public sealed record GameDefinition(int idGameDefinition = -1, string version = "");
