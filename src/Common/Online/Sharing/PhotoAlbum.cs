using System.Globalization;

namespace Fernhallow;

/// <summary>The folder with the player's pictures.</summary>
internal static class PhotoAlbum
{
    /// <summary>Begins the names of all pictures: others in the folder are the player's own.</summary>
    private const string Name = "Fernhallow ";

    /// <returns>Where it lies now; null when it can't be written, and a warning in the log.</returns>
    internal static string? Save(Texture picture)
    {
        try
        {
            Directory.CreateDirectory(App.PicturesFolder);
            var name = Name + Time.Device.GetLocalNow().ToString("yyyy-MM-dd HH.mm.ss", CultureInfo.InvariantCulture);
            var file = Path.Combine(App.PicturesFolder, name + ".png");
            for (var again = 2; File.Exists(file); again++) file = Path.Combine(App.PicturesFolder, $"{name} ({again}).png");
            AtomicFile.Write(file, picture.ToPng());
            DeletePartialFiles();
            return file;
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The picture can't be kept: {fault.Message}");
            return null;
        }
    }

    /// <summary>What the player is told about a picture that lies there now, or nowhere (null).</summary>
    internal static string DescribeResult(string? file) =>
        Localization.Get(file == null ? "Share_NotSaved" : App.HasPictures ? "Share_Saved" : "Share_SavedApart");

    internal static void Open(string file) => ExternalLinks.OpenFolder(Path.GetDirectoryName(file)!);

    /// <summary>What a crash has left. A disk that keeps it keeps nobody from taking pictures.</summary>
    private static void DeletePartialFiles()
    {
        try
        {
            foreach (var half in Directory.GetFiles(App.PicturesFolder, $"{Name}*.png{AtomicFile.TemporaryExtension}")) File.Delete(half);
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"Half a picture can't be thrown away: {fault.GetType().Name}");
        }
    }
}
