namespace Fernhallow.Presentation;

/// <summary>Saved and global values as texts, for the tokens of the localized ones. Null for what does not exist.</summary>
[Seam("the store of saved variables")]
internal static class SavedTexts
{
    internal static string? ById(string guid) => null;

    internal static string? ByName(string collection, string name) => null;

    internal static string? Global(string name) => null;
}
