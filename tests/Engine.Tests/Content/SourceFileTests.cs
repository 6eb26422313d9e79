namespace Fernhallow.Engine.Tests;

public sealed class SourceFileTests : IDisposable
{
    private static readonly string _name = $"copied-{Environment.ProcessId}";
    private readonly HeadlessGame _game = new();
    private readonly string _copies = Directory.CreateDirectory(Path.Combine(App.Folder, _name)).FullName;
    private readonly string _sources = Directory.CreateDirectory(Path.Combine(App.Folder, "../..", _name)).FullName;

    public void Dispose()
    {
        DesktopHost.IsPlayerBuild = false;
        _game.Dispose();
        Directory.Delete(_copies, recursive: true);
        Directory.Delete(_sources, recursive: true);
    }

    /// <summary>A copy is made anew by each build: whoever mends it finds the fault there again.</summary>
    [Theory]
    [InlineData(true, false)]
    [InlineData(false, false)] // far from the repository
    [InlineData(true, true)]
    public void A_fault_is_told_with_the_file_that_one_edits(bool hasSource, bool isForPlayers)
    {
        var (copy, source) = (Path.Combine(_copies, "prices.csv"), Path.Combine(_sources, "prices.csv"));
        File.WriteAllText(copy, "id,price\npie,much\n");
        if (hasSource) File.Copy(copy, source);
        DesktopHost.IsPlayerBuild = isForPlayers;
        _game.Expect($"{(hasSource && !isForPlayers ? source : copy)}(2): \"much\"");
        Assert.Equal(0, CsvFile.Read(copy).Rows[0].Int("price"));
    }
}
