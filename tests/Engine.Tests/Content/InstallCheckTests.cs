/*
 * Checks how the engine notices damaged, locked, missing or unreadable content files, and when it
 * may still save. The constructor fills a temporary content folder and writes its manifest; a test
 * then harms or locks a file, calls InstallCheck.Start and reads DamageMessage or calls
 * VerifyEssentials and VerifyRemaining. Whether Preferences reached the disk shows if saving was
 * held back. InstallCheck, ContentFile, Preferences and Loop keep static state, so Dispose has to
 * leave them as the next test expects them.
 */
using System.Globalization;
using System.Runtime.InteropServices;
using System.Runtime.Versioning;

namespace Fernhallow.Engine.Tests;

public sealed partial class InstallCheckTests : IDisposable
{
    private const string UnreadableDevice = "/sys/class/net/lo/speed"; // this file can be opened, but reading it fails
    private const string TextsFile = "texts/words.csv";
    private const string SoundFile = "sounds/song.ogg";
    private const string FontFile = "fonts/letters.ttf";

    private readonly HeadlessGame _game = new();
    private readonly string _root = Directory.CreateTempSubdirectory("published-").FullName;
    /// <summary>
    /// Captured before a test can replace the static delegate, so that Dispose can put it back.
    /// </summary>
    private readonly Action _pause = ContentFile.WaitBeforeRetry;

    public InstallCheckTests()
    {
        // Byte i is the low byte of i * 7, so the three bytes of the texts file are 0, 7 and 14.
        // The empty table makes sure that a file of length zero can be listed and still count as
        // whole.
        foreach (var (file, length) in ((string, int)[])[(TextsFile, 3), (FontFile, 900), (SoundFile, 200_001), ("art/page.png", 65_536),
            ("tables/none.csv", 0)])
        {
            Directory.CreateDirectory(Path.GetDirectoryName(PathOf(file))!);
            File.WriteAllBytes(PathOf(file), [.. Enumerable.Range(0, length).Select(static i => (byte)(i * 7))]);
        }
        // Comes last, because the manifest describes the files as they are at this moment.
        FileManifest.Write(Content);
    }

    /// <summary>
    /// Must stay public and static, because xUnit looks it up by the name given in SkipUnless.
    /// </summary>
    public static bool HasUnreadableDevice => TestPlatform.IsLinux && File.Exists(UnreadableDevice);

    private string Content => Path.Combine(_root, "content");

    /// <summary>
    /// The order matters. The wait delegate is restored before Start, since a test may have left
    /// one that throws, and the preferences are closed before their folder under _root is deleted.
    /// The check then runs over an emptied folder with a fresh manifest, which resets the static
    /// damage message.
    /// </summary>
    public void Dispose()
    {
        ContentFile.WaitBeforeRetry = _pause;
        Preferences.Close();
        Directory.Delete(Content, recursive: true);
        Directory.CreateDirectory(Content);
        FileManifest.Write(Content);
        InstallCheck.Start(Content); // the other tests need an undamaged installation
        Assert.Null(InstallCheck.DamageMessage);
        Directory.Delete(_root, recursive: true);
        _game.Dispose();
    }

    private string PathOf(string file) => Path.GetFullPath(Path.Combine(Content, file)); // with the path separators of this system

    /// <summary>
    /// Opens an existing file without truncating it, so the change starts from the present bytes. A
    /// missing file throws.
    /// </summary>
    private static void Change(string file, Action<FileStream> change)
    {
        using var stream = File.Open(file, FileMode.Open);
        change(stream);
    }

    [Theory]
    [InlineData(TextsFile)]
    [InlineData(SoundFile)]
    [InlineData(FileManifest.FileName)]
    public void A_damaged_file_is_reported_and_nothing_is_saved_until_the_file_is_restored(string file)
    {
        // Saves 7 while everything is whole. Each damage below then tries to overwrite it with 0,
        // so finding 7 at the end proves that no attempt got through.
        var village = Path.Combine(_root, "village");
        Preferences.Open(village);
        Preferences.Set("coins", 7);
        Preferences.Flush();
        _game.Expect("isn't as it was published");
        var whole = File.ReadAllBytes(PathOf(file));
        // The keys serve as failure messages, which tell the damages apart within one test case.
        var damages = new Dictionary<string, Action>
        {
            ["missing"] = () => File.Delete(PathOf(file)),
            ["empty"] = () => File.WriteAllText(PathOf(file), ""),
            ["cut off"] = () => Change(PathOf(file), static f => f.SetLength(f.Length - 1)),
            ["a bit has turned"] = () => Change(PathOf(file), static f =>
            {
                // Turns one bit of the last byte and keeps the length, so only a look at the
                // content can reveal it. ReadByte moves to the end, hence the step back before
                // writing. In the texts file 14 becomes 10.
                f.Position = f.Length - 1;
                var last = f.ReadByte();
                f.Position--;
                f.WriteByte((byte)(last ^ 4));
            }),
        };
        foreach (var (what, damage) in damages)
        {
            damage();
            InstallCheck.Start(Content);
            // Without a message the condition is null, which fails the assertion just as false
            // does.
            Assert.True(InstallCheck.DamageMessage?.Contains(PathOf(file), StringComparison.Ordinal), what);
            Assert.Throws<StartupException>(InstallCheck.VerifyRemaining);
            Preferences.Set("coins", 0);
            Preferences.Flush();
            // Also recreates the deleted file, so each damage starts from a whole one.
            File.WriteAllBytes(PathOf(file), whole);
        }
        InstallCheck.Start(Content);
        Assert.Null(InstallCheck.DamageMessage);
        InstallCheck.VerifyEssentials();
        InstallCheck.VerifyRemaining();
        // Asks the disk and not Preferences, whose coins were last set to 0.
        Assert.Equal(7, Saved(village));
    }

    [Fact]
    public void Changed_line_endings_and_missing_hidden_files_do_not_count_as_damage()
    {
        var (words, hidden) = (PathOf(TextsFile), PathOf("texts/.DS_Store"));
        File.WriteAllText(words, "Key,English\nYes,\u201cYes\u201d\n");
        // The leading dot hides the file on Unix and the attribute hides it on Windows.
        File.WriteAllText(hidden, "where the icons lie");
        File.SetAttributes(hidden, FileAttributes.Hidden);
        // The hidden file still exists here and is deleted right afterwards, so the check passes
        // only if its absence doesn't matter.
        FileManifest.Write(Content);
        File.Delete(hidden);
        // The manifest gets the other line endings too, so it has to be readable in both forms.
        foreach (var text in (string[])[words, PathOf(FileManifest.FileName)]) File.WriteAllText(text, File.ReadAllText(text)
            .Replace("\n", "\r\n"));
        InstallCheck.Start(Content);
        Assert.Null(InstallCheck.DamageMessage);
        _game.Expect("isn't as it was published");
        // The counter-check: one character changes while the length stays the same. Tolerance for
        // line endings must not hide a changed text.
        File.WriteAllText(words, File.ReadAllText(words).Replace("Yes,", "Yes;"));
        InstallCheck.Start(Content);
        Assert.NotNull(InstallCheck.DamageMessage);
    }

    [Fact]
    public void Changes_are_saved_while_images_and_sounds_are_still_being_checked()
    {
        var village = Path.Combine(_root, "village");
        Preferences.Open(village);
        InstallCheck.Start(Content);
        Preferences.Set("coins", 7);
        // No Flush is called; losing the focus has to trigger the save.
        Loop.SetFocus(false);
        Loop.SetFocus(true);
        Preferences.Open(village); // reads the preferences from the disk again, to check that the coins were saved
        // The false matters as much as the 7: had the check already finished, the test wouldn't
        // show that saving works during it.
        Assert.Equal((7, false), (Preferences.GetInt("coins"), InstallCheck.IsFinished));
    }

    [Fact]
    public void Additional_files_and_briefly_locked_files_do_not_count_as_damage()
    {
        File.WriteAllText(PathOf("texts/own.csv"), "mine");
        // The locks are queued in the order in which Start has to meet them, the manifest before
        // the texts. Each wait releases one, and a third wait would throw on the empty queue, so
        // an empty queue at the end means exactly two waits.
        var locks = new Queue<FileStream>(((string[])[FileManifest.FileName, TextsFile]).Select(LockFile));
        ContentFile.WaitBeforeRetry = () => locks.Dequeue().Dispose();
        InstallCheck.Start(Content);
        Assert.Null(InstallCheck.DamageMessage);
        Assert.Empty(locks);
    }

    [Theory]
    [InlineData(FileManifest.FileName)]
    [InlineData(TextsFile)]
    [InlineData(FontFile)]
    public void The_game_names_a_locked_file_and_waits_for_it_before_it_starts(string file)
    {
        _game.Expect("isn't as it was published");
        var whole = File.ReadAllBytes(PathOf(file));
        // The damaged pass comes first and leaves a single byte behind, so each pass begins by
        // writing the whole file back.
        foreach (var isDamaged in (bool[])[true, false])
        {
            File.WriteAllBytes(PathOf(file), whole);
            var (fileLock, attempts, reportedFile) = (LockFile(file), 0, "");
            ContentFile.WaitBeforeRetry = () =>
            {
                // Holds the lock through 999 waits and lets go at the 1000th, so a check that
                // gives up early would fail. The reported name is read before the release, while
                // the file is still locked.
                if (++attempts < 1000) return;
                reportedFile = ContentFile.LockedFile;
                // Only the stream that holds the lock can shorten the file at this point.
                if (isDamaged) fileLock.SetLength(1);
                fileLock.Dispose();
            };
            InstallCheck.Start(Content);
            if (isDamaged) Assert.Contains(PathOf(file), Assert.Throws<StartupException>(InstallCheck.VerifyEssentials).Message);
            else InstallCheck.VerifyEssentials();
            // The name must be there during the wait and gone after it.
            Assert.Equal((PathOf(file), null), (reportedFile, ContentFile.LockedFile));
        }
        if (file == FileManifest.FileName) return; // the game reads the file manifest only once, so it can't be locked later
        // The file can't be opened again while this lock lasts, so Read has to return the bytes
        // without opening it and without waiting.
        using var laterLock = LockFile(file);
        ContentFile.WaitBeforeRetry = static () => throw new InvalidOperationException("Nobody waits during play.");
        Assert.Equal(whole, ContentFile.Read(PathOf(file)));
    }

    [Fact]
    public void A_locked_sound_does_not_prevent_saving_and_is_checked_later()
    {
        var village = Path.Combine(_root, "village");
        Preferences.Open(village);
        var fileLock = LockFile(SoundFile);
        // Turns any wait for the sound into a failure of the test.
        ContentFile.WaitBeforeRetry = static () => throw new InvalidOperationException("Nobody waits for a sound.");
        InstallCheck.Start(Content);
        InstallCheck.StartRemaining();
        Assert.Null(InstallCheck.DamageMessage);
        Preferences.Set("coins", 7);
        Loop.SetFocus(false);
        Assert.Equal(7, Saved(village));

        _game.Expect("isn't as it was published");
        // Cuts the sound from 200,001 bytes to one through the lock's own stream, then lets the
        // check reach it.
        fileLock.SetLength(1);
        fileLock.Dispose();
        // The check comes back to the sound in its own time, so each poll moves the game clock on
        // by five seconds. The 30 seconds are real time and only limit a failing test.
        Assert.True(SpinWait.SpinUntil(() =>
        {
            _game.Clock.Advance(TimeSpan.FromSeconds(5));
            return InstallCheck.IsDamaged;
        }, TimeSpan.FromSeconds(30)));
        Assert.Contains(PathOf(SoundFile), Assert.Throws<StartupException>(InstallCheck.VerifyRemaining).Message);
        // Once the damage is known, saving must stop, so the 7 from before stays on the disk.
        Preferences.Set("coins", 0);
        Preferences.Flush();
        Assert.Equal(7, Saved(village));
    }

    [Fact(Skip = "No file there keeps its readers waiting.", SkipWhen = nameof(TestPlatform.IsWindows), SkipType = typeof(TestPlatform))]
    public void A_sound_file_that_never_finishes_loading_does_not_prevent_saving()
    {
        // The manifest records an empty sound, and a pipe takes its place. Opening a pipe for
        // reading blocks until somebody opens it for writing, so the check hangs. When the pipe is
        // finally closed it has delivered no bytes, which agrees with the empty entry.
        File.WriteAllText(PathOf(SoundFile), "");
        FileManifest.Write(Content);
        File.Delete(PathOf(SoundFile));
        Assert.Equal(0, MakePipe(PathOf(SoundFile), 0x180));
        var village = Path.Combine(_root, "village");
        Preferences.Open(village);
        InstallCheck.Start(Content);
        InstallCheck.StartRemaining();
        Preferences.Set("coins", 7);
        _game.Run(2);
        Loop.SetFocus(false);
        // At first the save is held back, because the check is still running. After two minutes on
        // the game clock, losing the focus again must write it although the check still hangs.
        Assert.False(SpinWait.SpinUntil(() => Saved(village) > 0, TimeSpan.FromSeconds(0.2)));
        _game.Clock.Advance(TimeSpan.FromMinutes(2));
        Loop.SetFocus(true);
        Loop.SetFocus(false);
        Assert.Equal(7, Saved(village));
        // closes the pipe that the check reads, and so ends the check
        new FileStream(PathOf(SoundFile), FileMode.Open, FileAccess.Write, FileShare.ReadWrite).Dispose();
        Assert.Null(InstallCheck.DamageMessage);
    }

    [Fact(Skip = "Whoever runs this may read everything.", SkipUnless = nameof(TestPlatform.EnforcesPermissions),
    SkipType = typeof(TestPlatform))]
    [UnsupportedOSPlatform("windows")]
    public void A_file_without_read_permission_is_reported_as_such()
    {
        _game.Expect("isn't as it was published");
        // Deleting a file depends on the rights of its folder, so Dispose can still clean up.
        File.SetUnixFileMode(PathOf(TextsFile), UnixFileMode.None);
        InstallCheck.Start(Content);
        // Compares the whole message, so that a missing permission isn't reported as ordinary
        // damage.
        Assert.Equal(string.Format(CultureInfo.InvariantCulture, new StartupMessages().FileAccessDenied, PathOf(TextsFile)),
            InstallCheck.DamageMessage);
    }

    [Theory(Skip = "Here no file refuses to be read.", SkipUnless = nameof(HasUnreadableDevice))]
    [InlineData("art/page.png")]
    [InlineData("sounds/bell.wav")]
    public void A_file_that_becomes_unreadable_during_play_ends_the_game_after_a_save(string name)
    {
        _game.Expect(name);
        var file = PathOf(name);
        File.WriteAllText(PathOf("art/atlas.tsv"), "lake\t0\t5 5\t0 0\t100\t\t\t\t\tpage.png\t10 10 5 5\t0 0\t1");
        File.WriteAllBytes(PathOf("sounds/bell.wav"),
            [.. "RIFF"u8, .. new byte[18], 1, 0, 64, 31, .. new byte[8], 16, 0, .. "data"u8, 2, 0, 0, 0, 0, 0]);
        // Repeats the manifest, because the atlas and the bell were written after the
        // constructor's one.
        FileManifest.Write(Content);
        var village = Path.Combine(_root, "village");
        Preferences.Open(village);
        InstallCheck.Start(Content);
        Assert.Null(InstallCheck.DamageMessage);
        // Both assets are set up while their files are whole. Their data is first asked for after
        // the swap below.
        var lake = (Sprite)new AtlasSource(PathOf("art")).Load("lake", typeof(Sprite))!;
        var bell = SoundClip.FromFile(PathOf("sounds/bell.wav"));

        File.Delete(file);
        File.CreateSymbolicLink(file, UnreadableDevice);
        // Still passes although the file has been replaced. Only the failed read below makes the
        // same call throw.
        InstallCheck.VerifyRemaining();
        Preferences.Set("coins", 7);
        if (name.EndsWith(".png", StringComparison.Ordinal)) Assert.Null(lake.Page!.Image);
        else Assert.Null(bell.Open(0, loop: false));
        Assert.Contains(file, Assert.Throws<StartupException>(InstallCheck.VerifyRemaining).Message);
        // The test neither flushes nor takes the focus away, so the failed read itself must have
        // led to the save.
        Assert.Equal(7, Saved(village));
    }

    /// <summary>
    /// Gives 0 both for a missing value and for one that isn't an integer. A test therefore has to
    /// save something other than 0 to prove a save.
    /// </summary>
    private static int Saved(string village) =>
        SavedFiles.ReadLatest(village).GetValueOrDefault("coins") as int? ?? 0;

    /// <summary>
    /// Refuses every other opening through .NET until it is disposed. Write access lets a test
    /// shorten the file while it holds the lock.
    /// </summary>
    private FileStream LockFile(string file) => new(PathOf(file), FileMode.Open, FileAccess.ReadWrite, FileShare.None);

    /// <summary>
    /// The library is looked up at the first call, so the declaration does no harm on Windows,
    /// where the calling test is skipped. A result of 0 means success.
    /// </summary>
    [LibraryImport("libc", EntryPoint = "mkfifo", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int MakePipe(string path, uint rights);
}
