namespace Fernhallow.Engine;

/// <summary>Files that nobody uses any more and that are kept in case of need.</summary>
public static class KeptFiles
{
    private const int Most = 10;

    /// <summary>Of many the latest stays, which may be wanted soon, and then the largest: who begins anew again and again leaves nothing
    /// worth keeping.</summary>
    public static void Tidy(string folder, string pattern)
    {
        const string journal = "-journal"; // goes with its file
        var kept = new DirectoryInfo(folder).GetFiles(pattern).Where(static f => !f.Name.EndsWith(journal, StringComparison.Ordinal));
        var earlier = kept.OrderByDescending(static f => f.LastWriteTimeUtc).Skip(1);
        foreach (var file in earlier.OrderByDescending(static f => f.Length).Skip(Most - 1))
        {
            file.Delete();
            File.Delete(file.FullName + journal);
        }
    }
}
