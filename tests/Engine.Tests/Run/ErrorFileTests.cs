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

    private static string Text => File.ReadAllText(ErrorFile.FilePath!);

    [Fact]
    public void Errors_are_there_to_be_sent_without_anything_of_who_plays()
    {
        Log.Warning("nothing to worry about");
        Assert.Null(ErrorFile.FilePath);
        var home = Environment.GetFolderPath(Environment.SpecialFolder.UserProfile);
        Log.Error(
            $"""There is no picture "icon-coin" in {Path.Combine(home, "games")}, and no {Path.Combine(App.PersistentFolder, "saves")}.""");
        Log.Error("User:Name is «Zoë» or «Jörg and all that follows");
        Log.Error("No answer from https://example.org/accounts?key=secret for zoe@example.org");
        Log.Failure("Village", new FormatException("The input string 'Zoë' was not in a correct format."));
        foreach (var told in (string[])["\"icon-coin\" in HOME", "SAVES", "User:Name is …", "https://example.org/… for …",
            "Village: System.FormatException", App.Version])
            Assert.Contains(told, Text, StringComparison.Ordinal);
        foreach (var own in (string[])[home + "/", App.PersistentFolder, "Zoë", "Jörg", "secret", "zoe"]) Assert.DoesNotContain(own, Text,
            StringComparison.Ordinal);
    }

    [Fact]
    public void However_much_goes_wrong_the_file_stays_short_and_has_the_latest()
    {
        for (var run = 0; run < 12; run++)
        {
            ErrorFile.WriteTo(_folder); // as a start does
            for (var i = 0; i < 1000; i++) Log.Error($"run {run}, error {i / 20} {new string('x', 9000)}");
        }
        Assert.InRange(Text.Length, 50_000, 250_000);
        Assert.Contains("run 11, error 49 ", Text, StringComparison.Ordinal);
        Assert.Equal(1, Text.Split("run 11, error 49 ").Length - 1);
    }

    /// <summary>A desktop may write down what programs say, in the home folder.</summary>
    [Fact(Skip = "Only Linux has a disk that is always full.", SkipUnless = nameof(TestPlatform.IsLinux), SkipType = typeof(TestPlatform))]
    public void What_a_full_disk_takes_no_more_is_left_unsaid()
    {
        using var full =
            new StreamWriter("/dev/full", new FileStreamOptions { Access = FileAccess.Write, BufferSize = 0 }) { AutoFlush = true };
        Log.Output = full;
        Log.Error("There is no picture");
        Assert.Contains("There is no picture", Text, StringComparison.Ordinal);
    }
}
