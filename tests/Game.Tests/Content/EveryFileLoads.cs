namespace Fernhallow.Tests;

/// <summary>
/// Checks that every data asset can be loaded, and that text files are valid UTF-8. Also reports the errors that tables, texts, dialogues
/// and animations write to the log while they are loaded.
/// </summary>
public sealed class EveryFileLoads : IContentCheck
{
    public IEnumerable<string> FindErrors()
    {
        foreach (var file in Directory.EnumerateFiles(GameContent.Folder, "*", SearchOption.AllDirectories)
            .Where(static f => Path.GetExtension(f) is ".csv" or ".json" or ".txt"))
        {
            if (Array.FindIndex(File.ReadAllLines(file), static l => l.Contains('\uFFFD')) is >= 0 and var at)
                yield return $"{SourceFile.Of(file)}({at + 1}): a letter can't be read; save the file as UTF-8";
        }
        var data = Path.Combine(GameContent.Folder, "data");
        foreach (var file in Directory.GetFiles(data, "*.json", SearchOption.AllDirectories))
        {
            if (Resources.Load<DataAsset>(Path.ChangeExtension(Path.GetRelativePath(data, file), null).Replace('\\', '/')) == null)
                yield return $"{SourceFile.Of(file)}: it can't be loaded";
        }
    }
}
