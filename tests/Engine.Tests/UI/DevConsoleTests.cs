/*
 * Runs the developer console from opening to closing: F1 shows it, lines are typed and sent with
 * Enter, and their results are read from the labels and the input field in its panel. The log
 * label holds log lines, commands and answers in the order in which they came.
 */
using System.Globalization;

namespace Fernhallow.Engine.Tests;

public class DevConsoleTests
{
    [Fact]
    public void The_console_runs_commands_and_shows_the_log()
    {
        using var game = new HeadlessGame();
        var acorns = 0;
        // The sum lives outside the command, so "Acorns 4" after "acorns 3" gives 7 and shows that
        // case doesn't matter. int.Parse throws on "many", which the console must report as a
        // failure and survive.
        DevCommands.Add("acorns", "NUMBER adds acorns", words => $"{acorns += int.Parse(words[0], NumberFormatInfo.InvariantInfo)} acorns");
        var console = game.Spawn(DevConsole.Compose()).Get<DevConsole>()!;
        Log.Info("<b>a line</b> of the log");
        Assert.False(TextEntry.WantsText);
        game.Spawn(new SceneObject("Camera") { Position = new Vector2(3, -1), Components = { new Camera() } });
        // The middle of the screen shows the camera's own position, hence x 3 and y -1 below.
        Touches.Hover(Screen.Size / 2);

        game.Press(Key.F1);
        foreach (var line in (string[])["acorns 3", "Acorns 4", "acorns many", "leaves"])
        {
            TextEntry.Type(line);
            TextEntry.Edit(Key.Enter);
        }
        game.Run(0.5f);
        var text = console.Owner.Child("Panel/Log")!.Get<Label>()!.Text;
        Assert.Contains("<b>a line</b> of the log\n> acorns 3\n3 acorns\n> Acorns 4\n7 acorns\n> acorns many\nacorns failed:", text);
        Assert.EndsWith("There is no command \"leaves\". \"help\" lists them.", text, StringComparison.Ordinal);
        var numbers = console.Owner.Child("Panel/Numbers")!.Get<Label>()!.Text;
        Assert.Contains(" frames a second\n", numbers);
        Assert.EndsWith("mouse at x 3.00, y -1.00", numbers, StringComparison.Ordinal);

        game.Press(Key.Up);
        Assert.Equal("leaves", console.Owner.Child("Panel/Line")!.Get<InputField>()!.Value);
        game.Press(Key.F1);
        Assert.False(console.IsOpen || TextEntry.WantsText);
    }
}
