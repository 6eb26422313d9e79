/*
 * Checks that the build cache forgets old entries, detects damaged ones and puts up with an
 * unusable folder. Store and Read go through a new BuildCache each time, so whatever is found must
 * come from the disk.
 */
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
    public void Cache_entries_that_were_not_used_for_a_month_are_deleted()
    {
        foreach (var name in (string[])["new", "asked", "forgotten"])
        {
            Store(name);
            if (name != "new") File.SetLastWriteTimeUtc(PathOf(name), TimeProvider.System.GetUtcNow().UtcDateTime.AddDays(-31));
        }
        // Reading has to renew the date of the entry. This must happen before DeleteUnused, as
        // "asked" is 31 days old like "forgotten" and survives only because of it.
        Assert.Equal("whole", Read("asked"));
        Cache.DeleteUnused();
        Assert.Equal(["whole", "whole", null], new[] { "new", "asked", "forgotten" }.Select(Read));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(20)]
    [InlineData(36)]
    public void A_damaged_cache_entry_is_ignored_and_can_be_replaced(int length)
    {
        Store("sound");
        // OpenWrite doesn't empty an existing file, so SetLength cuts the entry and leaves its
        // beginning intact.
        using (var file = File.OpenWrite(PathOf("sound"))) file.SetLength(length);
        Assert.Null(Read("sound"));
        Store("sound");
        Assert.Equal("whole", Read("sound"));
        // overwrites the first bytes, so the file keeps its length
        using (var file = File.OpenWrite(PathOf("sound"))) file.Write(new byte[length + 1]);
        Assert.Null(Read("sound"));
    }

    [Fact]
    public void An_unusable_cache_folder_causes_no_error()
    {
        // A file where the folder should be makes storing impossible. Store and DeleteUnused must
        // return quietly, and Read must find nothing.
        File.WriteAllText(Path.Combine(_folder, "cache"), "a file in its place");
        Store("sound");
        Cache.DeleteUnused();
        Assert.Null(Read("sound"));
    }
}
