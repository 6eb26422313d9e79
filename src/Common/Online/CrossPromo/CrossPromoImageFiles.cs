namespace Fernhallow;

/// <summary>
/// The downloaded pictures of other games, in one folder for each game. The names come from the service. A name that could lead to any
/// other folder is refused.
/// </summary>
internal static class CrossPromoImageFiles
{
    private const string ContentDirectory = "crosspromo";

    private static string Root => Path.Combine(App.PersistentFolder, ContentDirectory);

    /// <summary>Returns the path of a picture, or null if its name isn't allowed.</summary>
    internal static string? PathOf(CrossPromoPromotedApplication app, CrossPromoMedia media) =>
        IsSafeName(app.id) && IsSafeName(media.filename) ? Path.Combine(Root, app.id, media.filename) : null;

    /// <summary>Saves a picture. If that fails, the result is false, and no incomplete file is left.</summary>
    internal static bool Save(string file, byte[] picture)
    {
        try
        {
            AtomicFile.Write(file, picture);
            return true;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"[CrossPromo] {file} can't be written: {exception.Message}");
            return false;
        }
    }

    /// <summary>Deletes pictures that the service no longer lists.</summary>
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
