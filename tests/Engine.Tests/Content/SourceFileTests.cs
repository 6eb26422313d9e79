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

    /// <summary>
    /// Each build overwrites the copies of content files. So an error has to name the source file, which the developer can correct for
    /// good.
    /// </summary>
    [Theory]
    [InlineData(true, false)]
    [InlineData(false, false)] // outside the repository, only the copy of the content file exists
    [InlineData(true, true)]
    public void An_error_in_a_content_file_names_the_source_file_to_edit(bool hasSource, bool isForPlayers)
    {
        var (copy, source) = (Path.Combine(_copies, "prices.csv"), Path.Combine(_sources, "prices.csv"));
        File.WriteAllText(copy, "id,price\npie,much\n");
        if (hasSource) File.Copy(copy, source);
        DesktopHost.IsPlayerBuild = isForPlayers;
        _game.Expect($"{(hasSource && !isForPlayers ? source : copy)}(2): \"much\"");
        Assert.Equal(0, CsvFile.Read(copy).Rows[0].Int("price"));
    }
}
