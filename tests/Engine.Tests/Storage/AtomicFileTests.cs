/*
 * Checks that a file is replaced either completely or not at all, even when writing fails or
 * several threads write at once. Each test works in its own temporary folder, which Dispose
 * deletes. The target lies in a subfolder that doesn't exist at first, so most tests also rely on
 * AtomicFile.Write to create it.
 */
namespace Fernhallow.Engine.Tests;

public sealed class AtomicFileTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("whole-").FullName;

    /// <summary>
    /// This hides the File class of .NET, which is therefore written as System.IO.File here.
    /// </summary>
    private string File => Path.Combine(_folder, "album", "picture.png");

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    [Fact]
    public void A_failed_write_keeps_the_old_file_and_leaves_no_other_file()
    {
        Assert.Throws<IOException>(() => AtomicFile.Write(File, BreakOff));
        Assert.Empty(Directory.GetFiles(Path.GetDirectoryName(File)!));
        AtomicFile.Write(File, new byte[] { 1 });
        // Assert.Single below also proves that the failed write has left no backup.
        Assert.Throws<IOException>(() => AtomicFile.Write(File, BreakOff, backup: File + ".old"));
        Assert.Equal([1], System.IO.File.ReadAllBytes(Assert.Single(Directory.GetFiles(Path.GetDirectoryName(File)!))));

        static void BreakOff(Stream file)
        {
            // Some bytes are written before the failure, so there is unfinished content to clean
            // up.
            file.Write([2, 3]);
            throw new IOException("There is no room.");
        }
    }

    [Fact]
    public void Simultaneous_writes_never_mix_their_contents()
    {
        // Each writer fills the file with its own byte value, so a mixture would show more than
        // one distinct value.
        Parallel.For(0, 64, i => AtomicFile.Write(File, Enumerable.Repeat((byte)i, 300_000).ToArray()));
        var found = System.IO.File.ReadAllBytes(File);
        Assert.Equal((300_000, 1), (found.Length, found.Distinct().Count()));
    }

    [Fact]
    public void A_slow_write_does_not_block_writes_to_other_files()
    {
        var hasWritten = false;
        // The inner write runs on another thread while the outer one is unfinished. If both shared
        // a lock, the wait would give up after five seconds and return false instead of hanging.
        AtomicFile.Write(File, _ => hasWritten = Task.Run(() => AtomicFile.Write(File + ".other", new byte[] { 1 }))
            .Wait(TimeSpan.FromSeconds(5)));
        Assert.True(hasWritten);
    }

    [Fact]
    public void The_previous_file_is_kept_as_a_backup_if_requested()
    {
        Directory.CreateDirectory(Path.GetDirectoryName(File)!);
        System.IO.File.WriteAllText(File + AtomicFile.TemporaryExtension, "half"); // a killed process has left this file
        // After states 1, 2 and 3 the backup holds 2 and the file 3; state 1 is gone.
        for (byte state = 1; state <= 3; state++) AtomicFile.Write(File, new[] { state }, backup: File + ".old", isPrivate: true);
        Assert.Equal([2, 3], (byte[])[.. System.IO.File.ReadAllBytes(File + ".old"), .. System.IO.File.ReadAllBytes(File)]);
        if (!OperatingSystem.IsWindows())
            Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, System.IO.File.GetUnixFileMode(File));
    }
}
