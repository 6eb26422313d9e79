using Fernhallow.Tools;

namespace Fernhallow.Tests;

public sealed class MadeBeforeTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory().FullName;

    public void Dispose() => Directory.Delete(_folder, true);

    private MadeBefore Cache => new(Path.Combine(_folder, "cache"));

    private string? Read(string name)
    {
        using var found = Cache.Find(name);
        return found == null ? null : new StreamReader(found).ReadToEnd();
    }

    [Fact]
    public void What_no_build_asks_for_in_a_month_goes()
    {
        foreach (var name in (string[])["new", "asked", "forgotten"])
        {
            Cache.Keep(name, into => into.Write("whole"u8));
            if (name != "new") File.SetLastWriteTimeUtc(Path.Combine(_folder, "cache", name), TimeProvider.System.GetUtcNow().UtcDateTime.AddDays(-31));
        }
        Assert.Equal("whole", Read("asked"));
        Cache.Tidy();
        Assert.Equal(["whole", "whole", null], new[] { "new", "asked", "forgotten" }.Select(Read));
    }

    [Fact]
    public void Builds_at_once_find_whole_files_and_take_none_from_each_other()
    {
        Cache.Keep("sound", into => into.Write("whole"u8));
        using var read = Cache.Find("sound");
        Cache.Keep("sound", into =>
        {
            into.Write("who"u8);
            into.Flush();
            Assert.Equal("whole", Read("sound"));
            Cache.Tidy();
            into.Write("le"u8);
        });
        Assert.Equal("whole", new StreamReader(read!).ReadToEnd());
        Assert.Equal("whole", Read("sound"));
    }

    /// <summary>Each build would leave more of them, and a full disk would stay full.</summary>
    [Fact]
    public void What_finds_no_room_leaves_no_half_file()
    {
        Cache.Keep("sound", into =>
        {
            into.Write("who"u8);
            throw new IOException("No space left on device");
        });
        Assert.Empty(Directory.GetFiles(Path.Combine(_folder, "cache")));
    }

    [Fact]
    public void A_folder_that_can_not_be_used_only_keeps_nothing()
    {
        File.WriteAllText(Path.Combine(_folder, "cache"), "a file in its place");
        Cache.Keep("sound", into => into.Write("whole"u8));
        Cache.Tidy();
        Assert.Null(Read("sound"));
    }
}
