/*
 * Checks MadeBefore, which keeps bytes by name as files below a folder and gives them back only
 * while they are whole. Keep and Read each go through a fresh cache, and Kept gives the path at
 * which a test ages or damages a file. Each test has a temporary folder of its own, deleted by
 * Dispose.
 */
using Fernhallow.Tools;

namespace Fernhallow.Tests;

public sealed class MadeBeforeTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory().FullName;

    public void Dispose() => Directory.Delete(_folder, true);

    /// <summary>
    /// A new instance at each access, so what Keep stored can only reach Read by way of the disk.
    /// </summary>
    private MadeBefore Cache => new(Path.Combine(_folder, "cache"));

    private string Kept(string name) => Path.Combine(_folder, "cache", name);

    private void Keep(string name) => Cache.Keep(name, "whole"u8.ToArray());

    private string? Read(string name) => Cache.Find(name) is { } found ? System.Text.Encoding.ASCII.GetString(found) : null;

    [Fact]
    public void What_no_build_asks_for_in_a_month_goes()
    {
        foreach (var name in (string[])["new", "asked", "forgotten"])
        {
            Keep(name);
            if (name != "new") File.SetLastWriteTimeUtc(Kept(name), TimeProvider.System.GetUtcNow().UtcDateTime.AddDays(-31));
        }
        // This read alone sets "asked" apart from "forgotten", as both files are 31 days old.
        Assert.Equal("whole", Read("asked"));
        Cache.Tidy();
        Assert.Equal(["whole", "whole", null], new[] { "new", "asked", "forgotten" }.Select(Read));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(20)]
    [InlineData(36)]
    public void What_a_power_cut_has_damaged_is_made_anew(int left)
    {
        Keep("sound");
        using (var file = File.OpenWrite(Kept("sound"))) file.SetLength(left);
        Assert.Null(Read("sound"));
        Keep("sound");
        Assert.Equal("whole", Read("sound"));
        // OpenWrite doesn't truncate, so the zeros replace only the first left + 1 bytes, a single
        // one for 0.
        using (var file = File.OpenWrite(Kept("sound"))) file.Write(new byte[left + 1]); // as long as before
        Assert.Null(Read("sound"));
    }

    [Fact]
    public void A_folder_that_can_not_be_used_only_keeps_nothing()
    {
        File.WriteAllText(Path.Combine(_folder, "cache"), "a file in its place");
        Keep("sound");
        Cache.Tidy();
        Assert.Null(Read("sound"));
    }
}
