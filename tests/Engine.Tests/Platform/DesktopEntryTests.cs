/*
 * Checks how DesktopEntry.Text escapes a path, which differs between the Exec and TryExec lines.
 */
namespace Fernhallow.Engine.Tests;

public class DesktopEntryTests
{
    [Fact]
    public void Special_characters_in_the_path_of_the_game_are_escaped()
    {
        var lines = DesktopEntry.Text("""/home/jo/100 % "fun" \ $HOME/Fernhallow""").Split('\n');
        // A raw string cannot end in a quote of its content, so a space is added and trimmed off.
        Assert.Contains("""Exec="/home/jo/100 %% \\"fun\\" \\\\ \\$HOME/Fernhallow" """.TrimEnd(), lines);
        Assert.Contains("""TryExec=/home/jo/100 % "fun" \\ $HOME/Fernhallow""", lines);
    }
}
