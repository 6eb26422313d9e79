using System.Text;

namespace Fernhallow;

/// <summary>
/// Earlier states of the save outside the preferences: the last two that could be read, and under names that nothing overwrites all
/// that could not, and those that a new game has replaced.
/// </summary>
internal static class SaveCopies
{
    private static string Folder => Path.Combine(App.PersistentFolder, "saves");

    private static string Good => Path.Combine(Folder, "last-good.json");

    private static string Older => Path.Combine(Folder, "older-good.json");

    /// <summary>Takes a save that could be read as the one to go back to.</summary>
    internal static void KeepGood(string text) => Try(() =>
    {
        if (File.Exists(Good) && File.ReadAllText(Good) == text) return;
        WholeFile.Write(Good, Encoding.UTF8.GetBytes(text), before: Older);
    });

    /// <summary>Keeps a text, or half of one, that the game no longer uses.</summary>
    /// <returns>Where it lies, for the log.</returns>
    internal static string KeepAside(string why, string text)
    {
        var file = FreeName(why);
        var isKept = Try(() =>
        {
            WholeFile.Write(file, Encoding.UTF8.GetBytes(text));
        });
        return isKept ? file : "no file";
    }

    /// <summary>A new save begins, and must not go back to the old one: that and its copies stay under other names.</summary>
    internal static void LeaveAll(string text)
    {
        if (text.Length > 2) KeepAside("replaced", text);
        Try(static () =>
        {
            foreach (var copy in (string[])[Good, Older])
            {
                if (File.Exists(copy)) File.Move(copy, FreeName("replaced"));
            }
            if (Directory.Exists(Folder)) KeptFiles.Tidy(Folder, "replaced-*.json");
        });
    }

    /// <summary>Nothing could be read of the copies that are still there: nobody writes over them.</summary>
    /// <returns>Whether there were any.</returns>
    internal static bool PutUnreadableAside()
    {
        var there = Array.FindAll([Good, Older], File.Exists);
        Try(() => Array.ForEach(there, static copy => File.Move(copy, FreeName("unreadable"))));
        return there.Length > 0;
    }

    /// <summary>The values of all copies in the form of today, the best first.</summary>
    internal static IEnumerable<List<UserVariableBase>> Read()
    {
        if (SaveManager.ReadCopiedText() is { } text) yield return OldForms.Renew(SaveDocument.Read(text, []));
        yield return OldForms.Renew(Read(Good));
        yield return OldForms.Renew(Read(Older));
    }

    /// <summary>What the copies hold of one variable.</summary>
    internal static IEnumerable<string> ReadAll(string collection, string name)
    {
        var id = SaveManager.SaveScritableFile.GetVariableID(collection, name);
        return Read().Select(copy => copy.Find(v => v.IdVariable == id)?.value).OfType<string>();
    }

    private static List<UserVariableBase> Read(string file)
    {
        var text = "";
        Try(() => text = File.Exists(file) ? File.ReadAllText(file) : "");
        return SaveDocument.Read(text, []);
    }

    private static string FreeName(string why)
    {
        var name = Path.Combine(Folder, $"{why}-{Time.Device.GetLocalNow():yyyyMMdd-HHmmss}");
        for (var i = 1; ; i++)
        {
            if (!File.Exists($"{name}-{i}.json")) return $"{name}-{i}.json";
        }
    }

    private static bool Try(Action act)
    {
        try
        {
            act();
            return true;
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"No copy of the save could be kept: {fault.Message}");
            return false;
        }
    }
}
