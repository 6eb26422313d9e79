namespace Fernhallow.Engine;

/// <summary>Files that nobody uses any more and that are kept in case of need.</summary>
public static class KeptFiles
{
    private const int Most = 10;

    /// <summary>Of many the largest stay, and of equal ones the latest: who begins anew again and again leaves nothing worth
    /// keeping.</summary>
    public static void Tidy(string folder, string pattern)
    {
        var kept = new DirectoryInfo(folder).GetFiles(pattern);
        foreach (var file in kept.OrderByDescending(static f => f.Length).ThenByDescending(static f => f.LastWriteTimeUtc).Skip(Most))
            file.Delete();
    }
}
