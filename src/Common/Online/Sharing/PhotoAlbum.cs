using System.Globalization;

namespace Fernhallow;

/// <summary>Saves pictures in the player's folder for pictures.</summary>
internal static class PhotoAlbum
{
    /// <summary>Prefix of the names of all saved pictures. Other files in this folder belong to the player.</summary>
    private const string Name = "Fernhallow ";

    /// <returns>The path of the file. Null if the file can't be written; a warning is logged then.</returns>
    internal static string? Save(Texture picture)
    {
        try
        {
            Directory.CreateDirectory(App.PicturesFolder);
            var name = Name + Time.Device.GetLocalNow().ToString("yyyy-MM-dd HH.mm.ss", CultureInfo.InvariantCulture);
            var file = Path.Combine(App.PicturesFolder, name + ".png");
            for (var copyNumber = 2; File.Exists(file); copyNumber++) file = Path.Combine(App.PicturesFolder, $"{name} ({copyNumber}).png");
            AtomicFile.Write(file, picture.ToPng());
            DeletePartialFiles();
            return file;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The picture can't be saved: {exception.Message}");
            return null;
        }
    }

    /// <summary>Returns the message for the player after a picture was saved.</summary>
    /// <param name="file">Path of the picture, or null if it couldn't be saved.</param>
    internal static string DescribeResult(string? file) =>
        Localization.Get(file == null ? "Share_NotSaved" : App.HasPictures ? "Share_Saved" : "Share_SavedApart");

    internal static void Open(string file) => ExternalLinks.OpenFolder(Path.GetDirectoryName(file)!);

    /// <summary>
    /// Deletes incomplete files that were left by a crash. An error is only logged, so that the player can still take pictures.
    /// </summary>
    private static void DeletePartialFiles()
    {
        try
        {
            foreach (var half in Directory.GetFiles(App.PicturesFolder, $"{Name}*.png{AtomicFile.TemporaryExtension}")) File.Delete(half);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"An incomplete picture can't be deleted: {exception.GetType().Name}");
        }
    }
}
