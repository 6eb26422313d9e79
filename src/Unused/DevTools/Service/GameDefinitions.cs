namespace Fernhallow;

/// <summary>
/// Answer of a service that stores a list of the game's variables and commands. The built-in service doesn't store it, because the game
/// creates the list itself.
/// </summary>
public sealed record GameDefinitionResponse(DefinitionsAmount? definition);

public sealed record DefinitionsAmount(int variables, int methods);

/// <summary>List of variables and commands in one version of the game. The record also names the previous and the next version.</summary>
public sealed record GameDefinitionData(string? prevVersion, string? nextVersion, GameDefinition? bundle);

public sealed record GameDefinition(int idGameDefinition = -1, string version = "");
