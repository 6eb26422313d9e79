using System.Text.Json;

namespace Fernhallow.Online;

/// <summary>A record in a file that only this user of the machine may read: the old state or the new one, never half of it.</summary>
internal static class PrivateFile
{
    /// <returns>Null when there is none that can be read; then the one before it is tried.</returns>
    internal static T? Read<T>(string file) where T : class
    {
        foreach (var one in (string[])[file, file + ".old"])
        {
            try
            {
                if (File.Exists(one) && JsonSerializer.Deserialize<T>(File.ReadAllBytes(one)) is { } record) return record;
            }
            catch (Exception fault) when (fault is IOException or UnauthorizedAccessException or JsonException)
            {
                Log.Warning($"{Path.GetFileName(one)} can't be read: {fault.GetType().Name}"); // never its text: it holds secrets
            }
        }
        return null;
    }

    internal static void Write<T>(string file, T record)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        var how = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows()) how.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        File.Delete(file + ".new");
        using (var stream = new FileStream(file + ".new", how)) JsonSerializer.Serialize(stream, record);
        if (File.Exists(file)) File.Move(file, file + ".old", overwrite: true);
        File.Move(file + ".new", file);
    }

    internal static void Delete(string file)
    {
        foreach (var one in (string[])[file + ".new", file + ".old", file]) // alone, an older one would count again
        {
            if (File.Exists(one)) File.Delete(one);
        }
    }
}
