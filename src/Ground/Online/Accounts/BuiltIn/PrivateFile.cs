using System.Text.Json;

namespace Fernhallow;

/// <summary>A record in a file that only this user of the machine may read, and once more beside it, should one of the two be
/// damaged.</summary>
internal static class PrivateFile
{
    private const string Twin = ".old";

    /// <summary>What nobody could read: a newer version of the game, or somebody with patience, may.</summary>
    private const string Damaged = ".damaged";

    /// <param name="record">Null when there is none that can be used.</param>
    /// <param name="isWhole">Looks for what a damaged record may lack.</param>
    /// <returns>False when it is there and can't be read just now: then none may take its place.</returns>
    internal static bool TryRead<T>(string file, out T? record, Func<T, bool>? isWhole = null) where T : class
    {
        record = null;
        foreach (var one in (string[])[file, file + Twin])
        {
            try
            {
                if (!File.Exists(one)) continue;
                record = Answers.Read<T>(File.ReadAllText(one));
                if (record != null && isWhole?.Invoke(record) != false) return true;
                record = null;
                Log.Warning($"{Path.GetFileName(one)} is damaged"); // never its text: it holds secrets
                Try(() => File.Move(one, file + Damaged, overwrite: true));
            }
            catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
            {
                Log.Warning($"{Path.GetFileName(one)} can't be read: {fault.GetType().Name}");
                return false;
            }
        }
        return true;
    }

    /// <param name="isAnother">It belongs to somebody else than the one before, of which nothing may be left.</param>
    internal static void Write<T>(string file, T record, bool isAnother = false)
    {
        var text = JsonSerializer.SerializeToUtf8Bytes(record);
        if (isAnother) Delete([file + Damaged, file + Twin]);
        WholeFile.Write(file, text, isPrivate: true);
        Try(() => WholeFile.Write(file + Twin, text, isPrivate: true)); // one is enough
    }

    /// <summary>The file itself goes last: alone, its twin would count again.</summary>
    internal static void Delete(string file) => Delete(
        [file + WholeFile.Unfinished, file + Twin + WholeFile.Unfinished, file + Damaged, file + Twin, file]);

    private static void Delete(string[] files)
    {
        foreach (var file in files.Where(File.Exists)) File.Delete(file);
    }

    private static void Try(Action act)
    {
        try
        {
            act();
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"No second copy can be kept: {fault.GetType().Name}");
        }
    }
}
