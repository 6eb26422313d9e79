namespace Fernhallow;

/// <summary>
/// The downloaded pictures, a folder for each game. Names come from outside: one that could lead out of the folder is refused.
/// </summary>
internal static class CrossPromoImageFiles
{
    private const string ContentDirectory = "crosspromo";

    private static string Root => Path.Combine(App.PersistentFolder, ContentDirectory);

    /// <summary>Null for names that are none.</summary>
    internal static string? PathOf(CrossPromoPromotedApplication app, CrossPromoMedia media) =>
        IsSafeName(app.id) && IsSafeName(media.filename) ? Path.Combine(Root, app.id, media.filename) : null;

    /// <summary>False, and no half a file, when the disk doesn't take it.</summary>
    internal static bool Save(string file, byte[] picture)
    {
        try
        {
            AtomicFile.Write(file, picture);
            return true;
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"[CrossPromo] {file} can't be written: {fault.Message}");
            return false;
        }
    }

    /// <summary>Throws away what the service doesn't list any more.</summary>
    internal static void Clean(IReadOnlyList<CrossPromoPromotedApplication> listed)
    {
        if (!Directory.Exists(Root)) return;
        foreach (var folder in Directory.GetDirectories(Root))
        {
            var app = listed.FirstOrDefault(a => a.id == Path.GetFileName(folder));
            foreach (var file in Directory.GetFiles(folder))
            {
                if (app?.media.Any(m => m.filename == Path.GetFileName(file)) == true) continue;
                Log.Info("[CrossPromo] removing unused media: " + file);
                File.Delete(file);
            }
            if (app == null) Directory.Delete(folder, recursive: true);
        }
    }

    private static bool IsSafeName(string name) => name.Trim('.', ' ').Length > 0 && name.Length < 128
        && name.IndexOfAny(['/', '\\', ':']) < 0 && name.IndexOfAny(Path.GetInvalidFileNameChars()) < 0;
}
