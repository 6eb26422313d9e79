/*
 * One test plays both programs in a single process: while the first claim is held, a second is
 * refused and can only call the first window to the front.
 */
namespace Fernhallow.Engine.Tests;

public class OneProgramTests
{
    private sealed class Window : DesktopServices
    {
        internal int Calls { get; private set; }

        internal override void ComeToFront() => Calls++;
    }

    [Fact]
    public void A_second_program_gets_no_claim_but_brings_the_first_to_the_front()
    {
        using var game = new HeadlessGame();
        var (before, window) = (App.Services, new Window());
        App.Services = window;
        using (var claim = OneProgram.Claim(App.PersistentFolder))
        {
            Assert.NotNull(claim);
            // Two rounds show that the first program still listens after it has answered once.
            for (var call = 1; call <= 2; call++)
            {
                Assert.Null(OneProgram.Claim(App.PersistentFolder));
                // CallOther returns before the call is answered, as AnswerCall runs on this same
                // thread afterwards.
                Assert.True(OneProgram.CallOther(App.PersistentFolder));
                Assert.True(SpinWait.SpinUntil(() =>
                {
                    App.AnswerCall(); // as the window does, whether the game runs or not
                    return window.Calls == call;
                }, TimeSpan.FromSeconds(10)));
            }
        }
        App.Services = before;
        // Disposing the first claim must free the folder for the next program.
        using var next = OneProgram.Claim(App.PersistentFolder);
        Assert.NotNull(next);
    }
}
