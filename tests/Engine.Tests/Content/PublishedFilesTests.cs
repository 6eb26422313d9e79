/*
 * Checks that PublishedFiles tells of harmed content files and that nothing is saved while harm is
 * known, yet puts up with held, added or reformatted files. Each test starts from a temporary
 * content folder with a fresh file list, changes it, calls Watch and reads Damage. ProveFirst and
 * ProveRest throw or pass accordingly. The classes under test are static, so Dispose restores the
 * pause and watches an empty, freshly listed folder before it deletes everything.
 */
namespace Fernhallow.Engine.Tests;

public sealed class PublishedFilesTests : IDisposable
{
    private const string Words = "texts/words.csv";
    private const string Song = "sounds/song.ogg";

    private readonly HeadlessGame _game = new();
    private readonly string _root = Directory.CreateTempSubdirectory("published-").FullName;
    /// <summary>
    /// Read before a test replaces the static delegate; Dispose puts it back.
    /// </summary>
    private readonly Action _pause = ContentFile.Pause;

    public PublishedFilesTests()
    {
        // The lengths range from an empty table to a sound of 200,001 bytes. The list is written
        // after the loop, because it has to describe the finished files.
        foreach (var (file, length) in ((string, int)[])[(Words, 3), (Song, 200_001), ("art/page.png", 65_536), ("tables/none.csv", 0)])
        {
            Directory.CreateDirectory(Path.GetDirectoryName(In(file))!);
            File.WriteAllBytes(In(file), [.. Enumerable.Range(0, length).Select(static i => (byte)(i * 7))]);
        }
        FileList.Write(Content);
    }

    private string Content => Path.Combine(_root, "content");

    public void Dispose()
    {
        // Has to happen before Watch, since a test may leave a pause that throws.
        ContentFile.Pause = _pause;
        Preferences.Close();
        Directory.Delete(Content, recursive: true);
        Directory.CreateDirectory(Content);
        FileList.Write(Content);
        PublishedFiles.Watch(Content); // the other tests have a sound game
        Assert.Null(PublishedFiles.Damage);
        Directory.Delete(_root, recursive: true);
        _game.Dispose();
    }

    private string In(string file) => Path.GetFullPath(Path.Combine(Content, file)); // with the strokes of this system

    private static void Change(string file, Action<FileStream> change)
    {
        using var stream = File.Open(file, FileMode.Open);
        change(stream);
    }

    [Theory]
    [InlineData(Words)]
    [InlineData(Song)]
    [InlineData(FileList.FileName)]
    public void Whatever_happens_to_a_file_is_told_and_nothing_is_saved_until_it_is_back(string file)
    {
        var village = Path.Combine(_root, "village");
        Preferences.Open(village);
        Preferences.Set("coins", 7);
        Preferences.Flush();
        var whole = File.ReadAllBytes(In(file));
        // Each key names its harm in the message of a failing assertion. The last harm keeps the
        // length and turns a single bit, so comparing lengths wouldn't find it.
        var harms = new Dictionary<string, Action>
        {
            ["missing"] = () => File.Delete(In(file)),
            ["empty"] = () => File.WriteAllText(In(file), ""),
            ["cut off"] = () => Change(In(file), static f => f.SetLength(f.Length - 1)),
            ["a bit has turned"] = () => Change(In(file), static f =>
            {
                f.Position = f.Length - 1;
                var last = f.ReadByte();
                f.Position--;
                f.WriteByte((byte)(last ^ 4));
            }),
        };
        foreach (var (what, harm) in harms)
        {
            harm();
            PublishedFiles.Watch(Content);
            Assert.True(PublishedFiles.Damage?.Contains(In(file), StringComparison.Ordinal), what);
            Assert.Throws<StartFailure>(PublishedFiles.ProveRest);
            // Tries to replace the saved 7 while the harm is known. The next line writes the whole
            // file back, so the harms don't add up.
            Preferences.Set("coins", 0);
            Preferences.Flush();
            File.WriteAllBytes(In(file), whole);
        }
        PublishedFiles.Watch(Content);
        Assert.Null(PublishedFiles.Damage);
        PublishedFiles.ProveFirst();
        PublishedFiles.ProveRest();
        // Open closes the open preferences first, and with the files whole again that could save
        // the 0. Abandoning them beforehand makes sure that the value read below is the one on the
        // disk.
        Preferences.Abandon();
        Preferences.Open(village);
        Assert.Equal(7, Preferences.GetInt("coins"));
    }

    [Fact]
    public void What_unpacking_and_the_programs_for_files_do_to_a_folder_is_no_damage()
    {
        var (words, hidden) = (In(Words), In("texts/.DS_Store"));
        File.WriteAllText(words, "Key,English\nYes,\u201cYes\u201d\n");
        File.WriteAllText(hidden, "where the icons lie");
        File.SetAttributes(hidden, FileAttributes.Hidden);
        // Lists the folder while the hidden file exists. Its deletion on the next line must not
        // count as harm.
        FileList.Write(Content);
        File.Delete(hidden);
        foreach (var text in (string[])[words, In(FileList.FileName)]) File.WriteAllText(text, File.ReadAllText(text).Replace("\n", "\r\n"));
        PublishedFiles.Watch(Content);
        Assert.Null(PublishedFiles.Damage);
        // Keeps the length and changes one character, which shows that accepting other line
        // endings doesn't excuse other changes.
        File.WriteAllText(words, File.ReadAllText(words).Replace("Yes,", "Yes;"));
        PublishedFiles.Watch(Content);
        Assert.NotNull(PublishedFiles.Damage);
    }

    [Fact]
    public void However_slowly_a_disk_gives_pictures_and_sounds_who_looks_away_or_leaves_waits_for_none_and_keeps_all()
    {
        var village = Path.Combine(_root, "village");
        Preferences.Open(village);
        PublishedFiles.Watch(Content);
        Preferences.Set("coins", 7);
        // Looking away has to save without a Flush.
        Loop.SetFocus(false);
        Loop.SetFocus(true);
        Preferences.Open(village); // closes it first
        // The false confirms that the proof was still unfinished, so the save can't have waited
        // for it.
        Assert.Equal((7, false), (Preferences.GetInt("coins"), PublishedFiles.AreProven));
    }

    [Fact]
    public void Files_that_another_program_holds_and_those_that_somebody_has_added_are_no_damage()
    {
        File.WriteAllText(In("texts/own.csv"), "mine");
        // Held in the order in which Watch has to need them. Each pause frees the next one, and
        // one pause too many would throw, so the empty queue stands for exactly two pauses.
        var holders = new Queue<FileStream>(((string[])[FileList.FileName, Words]).Select(
            f => new FileStream(In(f), FileMode.Open, FileAccess.ReadWrite, FileShare.None)));
        ContentFile.Pause = () => holders.Dequeue().Dispose();
        PublishedFiles.Watch(Content);
        Assert.Null(PublishedFiles.Damage);
        Assert.Empty(holders);
        // From here on, waiting even once fails the test, while the song stays held until the end.
        ContentFile.Pause = static () => throw new InvalidOperationException("Nobody waits for a sound.");
        using var scan = new FileStream(In(Song), FileMode.Open, FileAccess.ReadWrite, FileShare.None); // it never ends
        PublishedFiles.Watch(Content);
        Assert.Null(PublishedFiles.Damage);
    }
}
