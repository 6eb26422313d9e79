using Fernhallow.Tools;

namespace Fernhallow.Tests;

public sealed class BuildCacheTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory().FullName;

    public void Dispose() => Directory.Delete(_folder, true);

    private BuildCache Cache => new(Path.Combine(_folder, "cache"));

    private string PathOf(string name) => Path.Combine(_folder, "cache", name);

    private void Store(string name) => Cache.Store(name, "whole"u8.ToArray());

    private string? Read(string name) => Cache.Find(name) is { } found ? System.Text.Encoding.ASCII.GetString(found) : null;

    [Fact]
    public void What_no_build_asks_for_in_a_month_goes()
    {
        foreach (var name in (string[])["new", "asked", "forgotten"])
        {
            Store(name);
            if (name != "new") File.SetLastWriteTimeUtc(PathOf(name), TimeProvider.System.GetUtcNow().UtcDateTime.AddDays(-31));
        }
        Assert.Equal("whole", Read("asked"));
        Cache.DeleteUnused();
        Assert.Equal(["whole", "whole", null], new[] { "new", "asked", "forgotten" }.Select(Read));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(20)]
    [InlineData(36)]
    public void What_a_power_cut_has_damaged_is_made_anew(int left)
    {
        Store("sound");
        using (var file = File.OpenWrite(PathOf("sound"))) file.SetLength(left);
        Assert.Null(Read("sound"));
        Store("sound");
        Assert.Equal("whole", Read("sound"));
        using (var file = File.OpenWrite(PathOf("sound"))) file.Write(new byte[left + 1]); // as long as before
        Assert.Null(Read("sound"));
    }

    [Fact]
    public void A_folder_that_can_not_be_used_only_keeps_nothing()
    {
        File.WriteAllText(Path.Combine(_folder, "cache"), "a file in its place");
        Store("sound");
        Cache.DeleteUnused();
        Assert.Null(Read("sound"));
    }
}
