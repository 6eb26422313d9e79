namespace Fernhallow.Engine.Tests;

public class DesktopEntryTests
{
    [Fact]
    public void Any_folder_can_hold_the_game()
    {
        var lines = DesktopEntry.Text("""/home/jo/100 % "fun" \ $HOME/Fernhallow""").Split('\n');
        Assert.Contains("""Exec="/home/jo/100 %% \\"fun\\" \\\\ \\$HOME/Fernhallow" """.TrimEnd(), lines);
        Assert.Contains("""TryExec=/home/jo/100 % "fun" \\ $HOME/Fernhallow""", lines);
    }
}
