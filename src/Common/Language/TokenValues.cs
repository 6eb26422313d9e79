namespace Fernhallow;

/// <summary>
/// Returns saved and global variables as texts, for the tokens in localized texts. The result is null if the variable doesn't exist.
/// </summary>
internal static class TokenValues
{
    internal static string? ById(string guid) => SaveManager.GetPersistentVariableBase(Guid.Parse(guid))?.Value;

    internal static string? ByName(string collection, string name) => SaveManager.GetPersistentVariableBase(collection, name)?.Value;

    internal static string? Global(string name) => SaveManager.GetStringGlobalVar(name);
}
