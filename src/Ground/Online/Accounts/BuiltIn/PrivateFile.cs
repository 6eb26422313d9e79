using System.Text.Json;

namespace Fernhallow;

/// <summary>A record in a file that only this user of the machine may read: the old state or the new one, never half of it.</summary>
internal static class PrivateFile
{
    /// <param name="isWhole">Looks for what a damaged record may lack.</param>
    /// <returns>Null when there is none that can be used; then the one before it is tried.</returns>
    internal static T? Read<T>(string file, Func<T, bool>? isWhole = null) where T : class
    {
        foreach (var one in (string[])[file, file + ".old"])
        {
            try
            {
                if (!File.Exists(one)) continue;
                if (Answers.Read<T>(File.ReadAllText(one)) is { } record && isWhole?.Invoke(record) != false) return record;
                Log.Warning($"{Path.GetFileName(one)} is damaged"); // never its text: it holds secrets
            }
            catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
            {
                Log.Warning($"{Path.GetFileName(one)} can't be read: {fault.GetType().Name}");
            }
        }
        return null;
    }

    internal static void Write<T>(string file, T record)
    {
        using (var stream = Create(file + ".new")) JsonSerializer.Serialize(stream, record);
        if (File.Exists(file)) File.Move(file, file + ".old", overwrite: true);
        File.Move(file + ".new", file);
    }

    /// <summary>An empty file in the place of the one that was there.</summary>
    internal static FileStream Create(string file)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        var how = new FileStreamOptions { Mode = FileMode.CreateNew, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows()) how.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        File.Delete(file); // or it would keep its rights, and a link would lead elsewhere
        return new FileStream(file, how);
    }

    internal static void Delete(string file)
    {
        foreach (var one in (string[])[file + ".new", file + ".old", file]) // alone, an older one would count again
        {
            if (File.Exists(one)) File.Delete(one);
        }
    }
}
