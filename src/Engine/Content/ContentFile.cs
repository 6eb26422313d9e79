namespace Fernhallow.Engine;

/// <summary>Reads files of the game itself. One that another program holds for a moment, as those do that look for viruses, is
/// awaited.</summary>
public static class ContentFile
{
    /// <summary>How often it is looked for, ten times a second.</summary>
    private const int Looks = 100;

    /// <summary>Between two looks. A test need not wait for it.</summary>
#pragma warning disable RS0030 // nothing goes on without the file
    internal static Action Pause { get; set; } = static () => Thread.Sleep(100);
#pragma warning restore RS0030

    public static T Read<T>(string file, Func<string, T> read)
    {
        for (var look = 1; ; look++)
        {
            try
            {
                return read(file);
            }
            catch (IOException) when (look < Looks && File.Exists(file))
            {
                Pause();
            }
        }
    }
}
