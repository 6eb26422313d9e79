namespace Fernhallow.Tools;

/// <summary>
/// A folder of files that took long to make, each under a name that tells what it was made from. Several builds may use it at once, and
/// what none of them has asked for in a month goes.
/// </summary>
public sealed class MadeBefore(string folder)
{
    private const int Days = 30;

    private static DateTime Now => TimeProvider.System.GetUtcNow().UtcDateTime;

    /// <summary>Null when it has to be made.</summary>
    public Stream? Find(string name)
    {
        var file = Path.Combine(folder, name);
        Stream? found = null;
        Try(() =>
        {
            if (!File.Exists(file)) return;
            found = new FileStream(file, FileMode.Open, FileAccess.Read, FileShare.ReadWrite | FileShare.Delete);
            File.SetLastWriteTimeUtc(file, Now);
        });
        return found;
    }

    /// <summary>Written under another name first: whoever looks meanwhile finds the whole file or none.</summary>
    public void Keep(string name, Action<Stream> write) => Try(() =>
    {
        Directory.CreateDirectory(folder);
        var partial = Path.Combine(folder, $"{name}.{Guid.NewGuid():N}");
        try
        {
            using (var stream = File.Create(partial)) write(stream);
            File.Move(partial, Path.Combine(folder, name), overwrite: true);
        }
        finally
        {
            File.Delete(partial); // what found no room
        }
    });

    public void Tidy() => Try(() =>
    {
        if (!Directory.Exists(folder)) return;
        foreach (var file in Directory.GetFiles(folder).Where(static f => File.GetLastWriteTimeUtc(f) < Now.AddDays(-Days)))
            Try(() => File.Delete(file));
    });

    /// <summary>Without it everything is made anew, and that is all.</summary>
    private static void Try(Action action)
    {
        try
        {
            action();
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
        }
    }
}
