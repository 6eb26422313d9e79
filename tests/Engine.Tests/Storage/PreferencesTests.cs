namespace Fernhallow.Engine.Tests;

public sealed class PreferencesTests : IDisposable
{
    private readonly HeadlessGame _game = new();
    private readonly string _folder = Directory.CreateTempSubdirectory("preferences").FullName;

    public void Dispose()
    {
        Preferences.Close();
        _game.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    [Fact]
    public void Values_come_back_with_their_kind()
    {
        Preferences.Open(_folder);
        Preferences.Set("int", 5);
        Preferences.Set("float", 0.1f);
        Preferences.Set("text", "ä\n\"");
        Preferences.Set("gone", 1);
        Preferences.Delete("gone");
        Preferences.Open(_folder);
        Assert.Equal(5, Preferences.GetInt("int"));
        Assert.Equal(0.1f, Preferences.GetFloat("float"));
        Assert.Equal("ä\n\"", Preferences.GetText("text"));
        Assert.Equal(7, Preferences.GetInt("text", 7));
        Assert.False(Preferences.Has("gone"));
    }

    [Fact]
    public void A_damaged_file_is_kept_aside_and_its_last_good_copy_used()
    {
        Preferences.Open(_folder);
        Preferences.Set("coins", 100);
        Preferences.Close();
        File.WriteAllText(Path.Combine(_folder, "preferences.db"), "This was a save once. " + new string('x', 5000));
        _game.Expect("last good copy");
        Preferences.Open(_folder);
        Assert.Equal(100, Preferences.GetInt("coins"));
        Assert.Contains(Directory.GetFiles(_folder), f => f.EndsWith(".broken-1", StringComparison.Ordinal));
    }

    [Fact]
    public void While_locked_nothing_is_written()
    {
        Preferences.Set("save", "restored");
        Preferences.Locked = true;
        Preferences.Set("save", "old");
        Preferences.DeleteAll();
        Preferences.Locked = false;
        Assert.Equal("restored", Preferences.GetText("save"));
    }

    [Fact]
    public async Task Closing_waits_for_a_write_on_another_thread()
    {
        Preferences.Open(_folder);
        var ended = false;
        var writers = Enumerable.Range(0, 2).Select(i => Task.Factory.StartNew(() =>
        {
            for (var count = 0; !Volatile.Read(ref ended); count++)
            {
                Preferences.Set($"count {i}", count);
                Preferences.Flush();
            }
        }, TaskCreationOptions.LongRunning)).ToArray();
        for (var i = 0; i < 12; i++) Preferences.Open(_folder);
        Volatile.Write(ref ended, true);
        await Task.WhenAll(writers); // throws what a writer threw
    }

    [Fact]
    public async Task Steady_changes_do_not_put_the_writing_off()
    {
        Preferences.Open(_folder);
        var isWritten = false;
        for (var i = 0; i < 200 && !isWritten; i++)
        {
            Preferences.Set("steps", i);
            await Task.Delay(50);
            using var reader = PreferencesFile.Open(_folder, out var values);
            isWritten = values.ContainsKey("steps");
        }
        Assert.True(isWritten);
    }
}
