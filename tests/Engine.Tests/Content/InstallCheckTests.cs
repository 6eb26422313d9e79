using System.Globalization;
using System.Runtime.InteropServices;
using System.Runtime.Versioning;

namespace Fernhallow.Engine.Tests;

public sealed partial class InstallCheckTests : IDisposable
{
    private const string Refused = "/sys/class/net/lo/speed"; // can be opened and never read
    private const string Words = "texts/words.csv";
    private const string Song = "sounds/song.ogg";
    private const string Letters = "fonts/letters.ttf";

    private readonly HeadlessGame _game = new();
    private readonly string _root = Directory.CreateTempSubdirectory("published-").FullName;
    private readonly Action _pause = ContentFile.WaitBeforeRetry;

    public InstallCheckTests()
    {
        foreach (var (file, length) in ((string, int)[])[(Words, 3), (Letters, 900), (Song, 200_001), ("art/page.png", 65_536),
            ("tables/none.csv", 0)])
        {
            Directory.CreateDirectory(Path.GetDirectoryName(In(file))!);
            File.WriteAllBytes(In(file), [.. Enumerable.Range(0, length).Select(static i => (byte)(i * 7))]);
        }
        FileManifest.Write(Content);
    }

    public static bool IsRefused => TestPlatform.IsLinux && File.Exists(Refused);

    private string Content => Path.Combine(_root, "content");

    public void Dispose()
    {
        ContentFile.WaitBeforeRetry = _pause;
        Preferences.Close();
        Directory.Delete(Content, recursive: true);
        Directory.CreateDirectory(Content);
        FileManifest.Write(Content);
        InstallCheck.Start(Content); // the other tests have a sound game
        Assert.Null(InstallCheck.DamageMessage);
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
    [InlineData(FileManifest.FileName)]
    public void Whatever_happens_to_a_file_is_told_and_nothing_is_saved_until_it_is_back(string file)
    {
        var village = Path.Combine(_root, "village");
        Preferences.Open(village);
        Preferences.Set("coins", 7);
        Preferences.Flush();
        _game.Expect("isn't as it was published");
        var whole = File.ReadAllBytes(In(file));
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
            InstallCheck.Start(Content);
            Assert.True(InstallCheck.DamageMessage?.Contains(In(file), StringComparison.Ordinal), what);
            Assert.Throws<StartupException>(InstallCheck.VerifyRemaining);
            Preferences.Set("coins", 0);
            Preferences.Flush();
            File.WriteAllBytes(In(file), whole);
        }
        InstallCheck.Start(Content);
        Assert.Null(InstallCheck.DamageMessage);
        InstallCheck.VerifyEssentials();
        InstallCheck.VerifyRemaining();
        Assert.Equal(7, Saved(village));
    }

    [Fact]
    public void What_unpacking_and_the_programs_for_files_do_to_a_folder_is_no_damage()
    {
        var (words, hidden) = (In(Words), In("texts/.DS_Store"));
        File.WriteAllText(words, "Key,English\nYes,\u201cYes\u201d\n");
        File.WriteAllText(hidden, "where the icons lie");
        File.SetAttributes(hidden, FileAttributes.Hidden);
        FileManifest.Write(Content);
        File.Delete(hidden);
        foreach (var text in (string[])[words, In(FileManifest.FileName)]) File.WriteAllText(text, File.ReadAllText(text)
            .Replace("\n", "\r\n"));
        InstallCheck.Start(Content);
        Assert.Null(InstallCheck.DamageMessage);
        _game.Expect("isn't as it was published");
        File.WriteAllText(words, File.ReadAllText(words).Replace("Yes,", "Yes;"));
        InstallCheck.Start(Content);
        Assert.NotNull(InstallCheck.DamageMessage);
    }

    [Fact]
    public void However_slowly_a_disk_gives_pictures_and_sounds_who_looks_away_or_leaves_waits_for_none_and_keeps_all()
    {
        var village = Path.Combine(_root, "village");
        Preferences.Open(village);
        InstallCheck.Start(Content);
        Preferences.Set("coins", 7);
        Loop.SetFocus(false);
        Loop.SetFocus(true);
        Preferences.Open(village); // closes it first
        Assert.Equal((7, false), (Preferences.GetInt("coins"), InstallCheck.IsFinished));
    }

    [Fact]
    public void Files_that_another_program_holds_for_a_moment_and_those_that_somebody_has_added_are_no_damage()
    {
        File.WriteAllText(In("texts/own.csv"), "mine");
        var holders = new Queue<FileStream>(((string[])[FileManifest.FileName, Words]).Select(LockFile));
        ContentFile.WaitBeforeRetry = () => holders.Dequeue().Dispose();
        InstallCheck.Start(Content);
        Assert.Null(InstallCheck.DamageMessage);
        Assert.Empty(holders);
    }

    [Theory]
    [InlineData(FileManifest.FileName)]
    [InlineData(Words)]
    [InlineData(Letters)]
    public void A_start_waits_for_what_it_needs_and_tells_which_file_somebody_holds_and_never_waits_for_it_again(string file)
    {
        _game.Expect("isn't as it was published");
        var whole = File.ReadAllBytes(In(file));
        foreach (var isDamaged in (bool[])[true, false])
        {
            File.WriteAllBytes(In(file), whole);
            var (holder, looks, told) = (LockFile(file), 0, "");
            ContentFile.WaitBeforeRetry = () =>
            {
                if (++looks < 1000) return;
                told = ContentFile.LockedFile;
                if (isDamaged) holder.SetLength(1);
                holder.Dispose();
            };
            InstallCheck.Start(Content);
            if (isDamaged) Assert.Contains(In(file), Assert.Throws<StartupException>(InstallCheck.VerifyEssentials).Message);
            else InstallCheck.VerifyEssentials();
            Assert.Equal((In(file), null), (told, ContentFile.LockedFile));
        }
        if (file == FileManifest.FileName) return; // nobody asks for it any more
        using var evening = LockFile(file);
        ContentFile.WaitBeforeRetry = static () => throw new InvalidOperationException("Nobody waits during play.");
        Assert.Equal(whole, ContentFile.Read(In(file)));
    }

    [Fact]
    public void A_sound_that_another_program_holds_keeps_nobody_from_saving_and_is_looked_at_when_it_is_free()
    {
        var village = Path.Combine(_root, "village");
        Preferences.Open(village);
        var holder = LockFile(Song);
        ContentFile.WaitBeforeRetry = static () => throw new InvalidOperationException("Nobody waits for a sound.");
        InstallCheck.Start(Content);
        InstallCheck.StartRemaining();
        Assert.Null(InstallCheck.DamageMessage);
        Preferences.Set("coins", 7);
        Loop.SetFocus(false);
        Assert.Equal(7, Saved(village));

        _game.Expect("isn't as it was published");
        holder.SetLength(1);
        holder.Dispose();
        Assert.True(SpinWait.SpinUntil(() =>
        {
            _game.Clock.Advance(TimeSpan.FromSeconds(5));
            return InstallCheck.IsDamaged;
        }, TimeSpan.FromSeconds(30)));
        Assert.Contains(In(Song), Assert.Throws<StartupException>(InstallCheck.VerifyRemaining).Message);
        Preferences.Set("coins", 0);
        Preferences.Flush();
        Assert.Equal(7, Saved(village));
    }

    [Fact(Skip = "No file there keeps its readers waiting.", SkipWhen = nameof(TestPlatform.IsWindows), SkipType = typeof(TestPlatform))]
    public void A_disk_that_never_gives_a_sound_costs_no_evening()
    {
        File.WriteAllText(In(Song), "");
        FileManifest.Write(Content);
        File.Delete(In(Song));
        Assert.Equal(0, MakePipe(In(Song), 0x180));
        var village = Path.Combine(_root, "village");
        Preferences.Open(village);
        InstallCheck.Start(Content);
        InstallCheck.StartRemaining();
        Preferences.Set("coins", 7);
        _game.Run(2);
        Loop.SetFocus(false);
        Assert.False(SpinWait.SpinUntil(() => Saved(village) > 0, TimeSpan.FromSeconds(0.2)));
        _game.Clock.Advance(TimeSpan.FromMinutes(2));
        Loop.SetFocus(true);
        Loop.SetFocus(false);
        Assert.Equal(7, Saved(village));
        new FileStream(In(Song), FileMode.Open, FileAccess.Write, FileShare.ReadWrite).Dispose(); // at last
        Assert.Null(InstallCheck.DamageMessage);
    }

    [Fact(Skip = "Whoever runs this may read everything.", SkipUnless = nameof(TestPlatform.EnforcesPermissions),
    SkipType = typeof(TestPlatform))]
    [UnsupportedOSPlatform("windows")]
    public void A_file_that_the_player_may_not_read_is_told_as_that()
    {
        _game.Expect("isn't as it was published");
        File.SetUnixFileMode(In(Words), UnixFileMode.None);
        InstallCheck.Start(Content);
        Assert.Equal(string.Format(CultureInfo.InvariantCulture, new StartupMessages().FileAccessDenied, In(Words)),
            InstallCheck.DamageMessage);
    }

    [Theory(Skip = "Here no file refuses to be read.", SkipUnless = nameof(IsRefused))]
    [InlineData("art/page.png")]
    [InlineData("sounds/bell.wav")]
    public void What_the_disk_refuses_in_play_ends_the_game_in_order_and_with_all_that_was_done(string name)
    {
        _game.Expect(name);
        var file = In(name);
        File.WriteAllText(In("art/atlas.tsv"), "lake\t0\t5 5\t0 0\t100\t\t\t\t\tpage.png\t10 10 5 5\t0 0\t1");
        File.WriteAllBytes(In("sounds/bell.wav"),
            [.. "RIFF"u8, .. new byte[18], 1, 0, 64, 31, .. new byte[8], 16, 0, .. "data"u8, 2, 0, 0, 0, 0, 0]);
        FileManifest.Write(Content);
        var village = Path.Combine(_root, "village");
        Preferences.Open(village);
        InstallCheck.Start(Content);
        Assert.Null(InstallCheck.DamageMessage);
        var lake = (Sprite)new AtlasSource(In("art")).Load("lake", typeof(Sprite))!;
        var bell = SoundClip.FromFile(In("sounds/bell.wav"));

        File.Delete(file);
        File.CreateSymbolicLink(file, Refused);
        InstallCheck.VerifyRemaining();
        Preferences.Set("coins", 7);
        if (name.EndsWith(".png", StringComparison.Ordinal)) Assert.Null(lake.Page!.Image);
        else Assert.Null(bell.Open(0, loop: false));
        Assert.Contains(file, Assert.Throws<StartupException>(InstallCheck.VerifyRemaining).Message);
        Assert.Equal(7, Saved(village));
    }

    private static int Saved(string village) =>
        SavedFiles.ReadLatest(village).GetValueOrDefault("coins") as int? ?? 0;

    private FileStream LockFile(string file) => new(In(file), FileMode.Open, FileAccess.ReadWrite, FileShare.None);

    [LibraryImport("libc", EntryPoint = "mkfifo", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int MakePipe(string path, uint rights);
}
