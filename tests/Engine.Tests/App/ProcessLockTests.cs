/*
 * These tests play two processes within one: the test thread is the first, which holds the lock of
 * a folder, and a task or a direct call is the second. A second process asks the first to show its
 * window and waits until App.HandleBringToFront has answered there. The tests cover an answer, no
 * answer, a different path to the same folder, and a first process that ends during the wait.
 */
namespace Fernhallow.Engine.Tests;

public class ProcessLockTests
{
    /// <summary>
    /// Counts the requests that arrive, in place of a real window.
    /// </summary>
    private sealed class Window : DesktopServices
    {
        internal int Calls { get; private set; }

        internal override void BringToFront() => Calls++;
    }

    [Fact]
    public async Task A_second_process_gets_no_lock_but_brings_the_first_one_to_the_front()
    {
        using var game = new HeadlessGame();
        var (before, window) = (App.Services, new Window());
        App.Services = window;
        using (var claim = ProcessLock.Claim(App.PersistentFolder))
        {
            Assert.NotNull(claim);
            for (var call = 1; call <= 2; call++)
            {
                Assert.Null(ProcessLock.Claim(App.PersistentFolder));
                // ActivateOther blocks until it gets an answer, and the answer comes from this
                // thread, so the call has to run on another one.
                var second = Task.Run(() => ProcessLock.ActivateOther(App.PersistentFolder));
                await Task.Delay(300);
                Assert.False(second.IsCompleted); // the first process is running, but hasn't answered yet
                Assert.True(SpinWait.SpinUntil(() =>
                {
                    App.HandleBringToFront(); // handles the request of the second process, as a window does even while the game is paused
                    return second.IsCompleted;
                }, TimeSpan.FromSeconds(10)));
                // The count equals the round, so each request has raised the window once, and the
                // first process can answer more than one.
                Assert.Equal((true, call), (await second, window.Calls));
            }
        }
        App.Services = before;
        using var next = ProcessLock.Claim(App.PersistentFolder);
        Assert.NotNull(next);
    }

    [Theory]
    [InlineData(false, "doesn't answer")]
    [InlineData(true, "read a message")]
    public void A_second_process_reports_why_the_first_process_does_not_answer(bool showsMessage, string expected)
    {
        using var game = new HeadlessGame();
        using var first = ProcessLock.Claim(App.PersistentFolder);
        // The timeout and ShowsMessage are static, so both are put back after the call, before
        // anything is asserted about the failure.
        var before = ProcessLock.AnswerTimeout;
        (ProcessLock.AnswerTimeout, DesktopHost.ShowsMessage) = (TimeSpan.FromMilliseconds(600), showsMessage);
        // The call blocks this thread, the only one that could answer, so it has to run into the
        // timeout of 600 milliseconds. The message then depends on whether the first process is
        // showing a message of its own.
        var failure = Assert.Throws<StartupException>(() => ProcessLock.ClaimOrActivateOther(App.PersistentFolder));
        (ProcessLock.AnswerTimeout, DesktopHost.ShowsMessage) = (before, false);
        App.HandleBringToFront();
        Assert.Contains(expected, failure.Message, StringComparison.Ordinal);
    }

    [Fact(Skip = "Only some may make links there.", SkipWhen = nameof(TestPlatform.IsWindows), SkipType = typeof(TestPlatform))]
    public async Task A_second_process_finds_the_first_one_through_a_link_to_its_folder()
    {
        using var game = new HeadlessGame();
        var (parent, link, tmpdir) = (Path.Combine(App.PersistentFolder, "saves"), App.PersistentFolder + "-link", Path.GetTempPath());
        using var claim = ProcessLock.Claim(Path.Combine(parent, "mine"));
        Directory.CreateSymbolicLink(link, parent);
        // The second process now has another path to the folder and another temporary folder than
        // were set at the claim, and must still reach the first.
        Environment.SetEnvironmentVariable("TMPDIR", parent);
        var second = Task.Run(() => ProcessLock.ActivateOther(Path.Combine(link, "mine")));
        SpinWait.SpinUntil(() =>
        {
            App.HandleBringToFront();
            return second.IsCompleted;
        }, TimeSpan.FromSeconds(10));
        // The variable and the link are cleaned up before the result is checked, so that a failed
        // check leaves neither behind.
        Environment.SetEnvironmentVariable("TMPDIR", tmpdir);
        Directory.Delete(link);
        Assert.True(await second);
    }

    [Fact]
    public async Task A_process_that_starts_while_the_first_one_is_ending_gets_the_lock_afterwards()
    {
        using var game = new HeadlessGame();
        var ending = ProcessLock.Claim(App.PersistentFolder)!;
        var second = Task.Run(() => ProcessLock.ClaimOrActivateOther(App.PersistentFolder));
        await Task.Delay(300);
        Assert.False(second.IsCompleted);
        // The first process never answers, but gives up its lock. The waiting call must notice
        // this and return the lock itself, instead of reporting a failure.
        ending.Dispose();
        using var next = await second;
        Assert.NotNull(next);
    }
}
