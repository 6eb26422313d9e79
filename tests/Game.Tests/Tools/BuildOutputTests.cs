/*
 * Checks that builds which fail, overlap or stop halfway leave no output that a later build would
 * take for complete. The tests cover the replacement of files, the lock on a folder and the
 * detection of incomplete sound files.
 */
using System.Net.Sockets;
using Fernhallow.Tools;

namespace Fernhallow.Tests;

public sealed class BuildOutputTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory().FullName;

    public void Dispose() => Directory.Delete(_folder, true);

    /// <summary>
    /// Hides the class of the same name, hence the full System.IO.Path in its body.
    /// </summary>
    private string Path(string name) => System.IO.Path.Combine(_folder, name);

    [Fact]
    public void A_failed_write_keeps_the_old_file_and_leaves_no_partial_one()
    {
        var file = Path("atlas.tsv");
        BuildOutput.Write(file, ["old"]);
        Assert.Throws<IOException>(() => BuildOutput.Write(file, into =>
        {
            into.Write("ne"u8);
            into.Flush();
            // The new content must not be visible before the write ends, even after a flush. The
            // nested write to the same file then shows that two builds don't share a partial file;
            // its result must survive the failure of the outer one.
            Assert.Equal("old", File.ReadAllText(file).Trim());
            BuildOutput.Write(file, ["by another build"]);
            throw new IOException("No space left on device");
        }));
        Assert.Equal("by another build", File.ReadAllText(file).Trim());
        Assert.Equal([file], Directory.GetFiles(_folder));
    }

    [Fact]
    public async Task A_second_build_waits_until_the_first_one_has_unlocked_the_folder()
    {
        var first = BuildOutput.LockFolder(Path("art"));
        // LockFolder blocks its thread, so the second call runs in a task. The lock on "sounds" is
        // taken on the test's own thread and would hang there if one folder's lock held up
        // another.
        var second = Task.Run(() => BuildOutput.LockFolder(Path("art")));
        BuildOutput.LockFolder(Path("sounds")).Dispose();
        Assert.NotSame(second, await Task.WhenAny(second, Task.Delay(300)));
        first.Dispose();
        (await second).Dispose();
    }

    [Fact]
    public async Task A_folder_whose_lock_file_can_not_be_opened_causes_an_error_instead_of_a_wait()
    {
        using var socket = new Socket(AddressFamily.Unix, SocketType.Stream, ProtocolType.Unspecified);
        socket.Bind(new UnixDomainSocketEndPoint(Path("art.lock"))); // a socket at the path of the lock file can't be opened as a file
        // The time limit turns an endless wait into a TimeoutException, which isn't the expected
        // IOException and so fails the test.
        await Assert.ThrowsAsync<IOException>(() =>
            Task.Run(() => BuildOutput.LockFolder(Path("art"))).WaitAsync(TimeSpan.FromSeconds(20)));
    }

    [Theory]
    [InlineData("sound.wav")]
    [InlineData("sound.ogg")]
    public void An_incomplete_sound_file_is_rendered_again(string name)
    {
        var (file, hash) = (Path(name), new byte[] { 1, 2, 3, 4 });
        var isWave = name.EndsWith("wav", StringComparison.Ordinal);
        if (isWave) WaveFile.Write(file, new double[9000], 44100, hash);
        else VorbisFile.Write(file, [new float[90000]], 44100, loops: false, hash);
        Assert.True(IsMadeFrom(hash));
        Assert.False(IsMadeFrom([1, 2, 3, 5]));
        // Cuts the same file shorter and shorter, first by one byte and then to half each time:
        // 1000 bytes become 999, 499, 249 and so on down to 1.
        for (var length = new FileInfo(file).Length - 1; length > 0; length /= 2)
        {
            using (var cut = File.OpenWrite(file)) cut.SetLength(length);
            Assert.False(IsMadeFrom(hash));
        }

        bool IsMadeFrom(byte[] from) => isWave ? WaveFile.IsMadeFrom(file, from) : VorbisFile.IsMadeFrom(file, from);
    }
}
