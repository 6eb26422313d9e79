/*
 * Checks the log of errors that a player could pass on: what gets into it, what is removed from it
 * and how large it may grow. The constructor directs the file to a folder below the persistent
 * folder, the tests log through Log, and Text reads the result from the disk again at each use.
 * Dispose stops the error file before it disposes the game.
 */
namespace Fernhallow.Engine.Tests;

public sealed class ErrorFileTests : IDisposable
{
    private readonly HeadlessGame _game = new();
    private readonly string _folder = Directory.CreateDirectory(Path.Combine(App.PersistentFolder, "village")).FullName;

    public ErrorFileTests()
    {
        _game.Allow("");
        ErrorFile.WriteTo(_folder);
    }

    public void Dispose()
    {
        ErrorFile.Stop();
        _game.Dispose();
    }

    /// <summary>
    /// FilePath is null until the first error is logged, so a test may read this only after a call
    /// such as Log.Error.
    /// </summary>
    private static string Text => File.ReadAllText(ErrorFile.FilePath!);

    [Fact]
    public void The_error_file_contains_the_errors_but_no_personal_data()
    {
        Log.Warning("nothing to worry about");
        Assert.Null(ErrorFile.FilePath);
        var home = Environment.GetFolderPath(Environment.SpecialFolder.UserProfile);
        Log.Error(
            $"""There is no picture "icon-coin" in {Path.Combine(home, "games")}, and no {Path.Combine(App.PersistentFolder, "saves")}.""");
        // The second quotation has no closing mark, so all the rest of the message has to go; both
        // together shrink to a single "…".
        Log.Error("User:Name is «Zoë» or «Jörg and all that follows");
        Log.Error("No answer from https://example.org/accounts?key=secret for zoe@example.org");
        Log.Failure("Village", new FormatException("The input string 'Zoë' was not in a correct format."));
        foreach (var expected in (string[])["\"icon-coin\" in HOME", "SAVES", "User:Name is …", "https://example.org/… for …",
            "Village: System.FormatException", App.Version])
            Assert.Contains(expected, Text, StringComparison.Ordinal);
        foreach (var personal in (string[])[home + "/", App.PersistentFolder, "Zoë", "Jörg", "secret", "zoe"])
            Assert.DoesNotContain(personal, Text, StringComparison.Ordinal);
    }

    [Fact]
    public void The_error_file_stays_small_and_contains_the_latest_errors()
    {
        for (var run = 0; run < 12; run++)
        {
            ErrorFile.WriteTo(_folder); // the game calls this whenever it starts
            // Dividing by 20 gives 50 different messages per run, each logged 20 times in a row.
            for (var i = 0; i < 1000; i++) Log.Error($"run {run}, error {i / 20} {new string('x', 9000)}");
        }
        // The 50 different messages of one run already have over 450,000 characters, so the upper
        // limit can't be met just by leaving out repetitions.
        Assert.InRange(Text.Length, 50_000, 250_000);
        Assert.Contains("run 11, error 49 ", Text, StringComparison.Ordinal);
        // The number of pieces minus one is the number of occurrences: 20 equal errors in a row
        // leave one entry.
        Assert.Equal(1, Text.Split("run 11, error 49 ").Length - 1);
    }

    /// <summary>Some desktops write the output of programs to a file in the home folder, and that disk may be full.</summary>
    [Fact(Skip = "Only Linux has a disk that is always full.", SkipUnless = nameof(TestPlatform.IsLinux), SkipType = typeof(TestPlatform))]
    public void An_error_is_still_logged_if_the_output_of_the_program_cannot_be_written()
    {
        // Without any buffering the write fails inside Log.Error, not later when the writer is
        // disposed.
        using var full =
            new StreamWriter("/dev/full", new FileStreamOptions { Access = FileAccess.Write, BufferSize = 0 }) { AutoFlush = true };
        Log.Output = full;
        Log.Error("There is no picture");
        Assert.Contains("There is no picture", Text, StringComparison.Ordinal);
    }
}
