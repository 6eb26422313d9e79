namespace Fernhallow;

/// <summary>Saved and global values as texts, for the tokens of the localized ones. Null for what does not exist.</summary>
internal static class TokenValues
{
    internal static string? ById(string guid) => SaveManager.GetPersistentVariableBase(Guid.Parse(guid))?.Value;

    internal static string? ByName(string collection, string name) => SaveManager.GetPersistentVariableBase(collection, name)?.Value;

    internal static string? Global(string name) => SaveManager.GetStringGlobalVar(name);
}
