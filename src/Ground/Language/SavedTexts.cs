namespace Fernhallow.Presentation;

/// <summary>Saved and global values as texts, for the tokens of the localized ones. Null for what does not exist.</summary>
internal static class SavedTexts
{
    internal static string? ById(string guid) => Core.SaveManager.GetPersistentVariableBase(Guid.Parse(guid))?.Value;

    internal static string? ByName(string collection, string name) => Core.SaveManager.GetPersistentVariableBase(collection, name)?.Value;

    internal static string? Global(string name) => Core.SaveManager.GetStringGlobalVar(name);
}
