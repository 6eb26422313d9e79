/*
 * Turns the command line into one object that can be read from outside but not changed. Parse
 * walks the arguments once from left to right; an option that needs a value takes the argument
 * after it, and an option given twice keeps its last value. Wrong input ends the walk with a
 * FormatException, so the caller never gets a half-filled object. Parse doesn't check whether
 * scenes or files exist, because it only stores their names.
 */
using System.Globalization;

namespace Fernhallow.Engine;

/// <summary>
/// Options of the command line. Players have only those for the window size and the data folder; all others are for developers.
/// </summary>
public sealed class HostOptions
{
    public const string HelpForPlayers = """
        --size WxH       size of the window
        --data FOLDER    keeps saves and preferences there
        """;

    /// <summary>
    /// A raw string has no line break at its end, so the "\n" keeps --data and --scene on separate
    /// lines. Parse doesn't read these texts: a new option needs its own case there and a line
    /// here.
    /// </summary>
    public const string Help = HelpForPlayers + "\n" + """
        --scene NAME     begins with another scene
        --run-for N      ends after N seconds
        --script FILE    plays touches and keys: wait N, press TEXT (waits for the control with it), tap X Y, hold X Y N,
                         drag X1 Y1 X2 Y2 N, wheel X Y N, key NAME, type TEXT, shot FILE, quit,
                         do COMMAND (of the console);
                         X Y is 0 0 at the top left and 1920 1080 at the bottom right, whatever the window's size and shape
        --shot FILE      saves the last frame as PNG
        --scale N        treats the display as if it had N times the pixel density
        --offscreen      needs no display
        --card           draws with OpenGL, as on a graphics card, even if the processor emulates it
        --console        F1 opens a console with commands, the frame rate and the memory use
        """;

    /// <summary>
    /// Count at the moment this object is created, which HasFailed compares with the later one.
    /// With 2 errors before and 3 at the end, a run with a script has failed; with 2 and 2 it
    /// hasn't.
    /// </summary>
    private readonly int _errorsBefore = Log.Errors;

    internal static readonly (int Width, int Height) SmallSize = (1280, 720);

    /// <summary>Size of the window. Null for a size that suits the display.</summary>
    public (int Width, int Height)? Size { get; private set; }
    public string? Data { get; private set; }
    public string? Scene { get; private set; }
    public float? RunFor { get; private set; }
    public string? Script { get; private set; }
    public string? Shot { get; private set; }
    /// <summary>
    /// Stays 0 without --scale. Number accepts only values above 0, so 0 can't come from the
    /// command line.
    /// </summary>
    public float Scale { get; private set; }
    public bool Offscreen { get; private set; }
    public bool Card { get; private set; }
    public bool Console { get; private set; }

    /// <summary>Whether a script or time limit ends this run, and an error was logged. Errors while loading count, too.</summary>
    internal bool HasFailed => (RunFor != null || Script != null) && Log.Errors > _errorsBefore;

    /// <param name="forPlayers">Accepts only the options for players.</param>
    /// <exception cref="FormatException">An option is wrong. The message names it.</exception>
    public static HostOptions Parse(IReadOnlyList<string> args, bool forPlayers = false)
    {
        var options = new HostOptions();
        for (var i = 0; i < args.Count; i++)
        {
            var name = args[i];
            // Moves the loop's own index, so the loop doesn't read the value again as an option.
            // The name was read before that, so the message names the option even when nothing
            // follows it.
            string Next() => ++i < args.Count ? args[i] : throw new FormatException($"{name} needs a value");
            // The invariant culture reads 1.5 the same way in each country.
            float Number() => float.TryParse(Next(), CultureInfo.InvariantCulture, out var n)
                && n > 0 ? n : throw new FormatException($"{name} needs a number above 0");
            // Comes before the switch, so that a developer's option gives players the same message
            // as a misspelt one.
            if (forPlayers && name is not ("--size" or "--data")) throw new FormatException($"unknown switch {name}");
            switch (name)
            {
                case "--size":
                    // "1280x720" gives two parts. "1280" gives one and "1280x720x2" three, and
                    // both are refused, as is "0x720".
                    var size = Next().Split('x');
                    if (size.Length != 2 || !int.TryParse(size[0], out var width)
                        || !int.TryParse(size[1], out var height) || width < 1 || height < 1)
                    {
                        throw new FormatException("--size needs a size such as 1280x720");
                    }
                    options.Size = (width, height);
                    break;
                case "--data":
                    // Made absolute at once, so a later change of the working directory doesn't
                    // move the folder.
                    options.Data = Path.GetFullPath(Next());
                    break;
                case "--scene":
                    options.Scene = Next();
                    break;
                case "--run-for":
                    options.RunFor = Number();
                    break;
                case "--script":
                    options.Script = Next();
                    break;
                case "--shot":
                    options.Shot = Next();
                    break;
                case "--scale":
                    options.Scale = Number();
                    break;
                case "--console":
                    options.Console = true;
                    break;
                case "--card":
                    options.Card = true;
                    break;
                case "--offscreen":
                    options.Offscreen = true;
                    break;
                default:
                    // Also reached by a value without its option, such as a lone 1280x720.
                    throw new FormatException($"unknown switch {name}");
            }
        }
        return options;
    }
}
