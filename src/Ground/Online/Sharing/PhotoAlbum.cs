using System.Globalization;

namespace Fernhallow;

/// <summary>The folder with the player's pictures.</summary>
internal static class PhotoAlbum
{
    /// <returns>Where it lies now; null when it can't be written, and a warning in the log.</returns>
    internal static string? Keep(Texture picture)
    {
        try
        {
            Directory.CreateDirectory(App.PicturesFolder);
            foreach (var half in Directory.GetFiles(App.PicturesFolder, "*.png" + WholeFile.Unfinished)) File.Delete(half); // of a crash
            var name = "Fernhallow " + Time.Device.GetLocalNow().ToString("yyyy-MM-dd HH.mm.ss", CultureInfo.InvariantCulture);
            var file = Path.Combine(App.PicturesFolder, name + ".png");
            for (var again = 2; File.Exists(file); again++) file = Path.Combine(App.PicturesFolder, $"{name} ({again}).png");
            WholeFile.Write(file, picture.ToPng());
            return file;
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The picture can't be kept: {fault.Message}");
            return null;
        }
    }

    internal static void Open(string file) => WayOut.OpenFolder(Path.GetDirectoryName(file)!);
}
