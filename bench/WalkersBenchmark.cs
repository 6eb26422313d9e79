/*
 * Spawns 20 dressed figures playing their walking clip in an otherwise empty game, then lets
 * Timing measure the frame update without painting. No village is loaded, so the result shows
 * mainly the figures' own work.
 */
namespace Fernhallow.Bench;

/// <summary>Measures the work for neighbours who are walking.</summary>
public sealed class WalkersBenchmark : IBenchmark
{
    private static readonly string[] _outfit = ["clothes-shirt-stripes", "clothes-pants-denim", "clothes-head-straw-hat"];

    public string Name => "walkers";
    public string Goal => "under 0.5 ms a frame to update 20 dressed figures that walk, and nothing allocated";

    public string Measure()
    {
        GameSetup.Register();
        using var game = new HeadlessGame();
        string[] animals = ["figure-fox", "figure-bear", "figure-owl", "figure-frog", "figure-deer"];
        for (var i = 0; i < 20; i++)
        {
            var figure = new Figure { Drawing = animals[i % animals.Length], Outfit = _outfit };
            game.Spawn(new SceneObject("walker") { Position = new Vector2(i, 0), Components = { figure } });
            figure.Play(FigureClips.Walk);
        }
        // The lambda is static and captures nothing, so it adds no closure to the bytes counted.
        // SkipDrawing stands in for a draw call here, which keeps painting out of the result.
        var (milliseconds, bytes) = Timing.Measure(static () =>
        {
            Loop.Frame(1 / 60f);
            Loop.SkipDrawing();
        });
        return $"{milliseconds:0.000} ms, {bytes} bytes a frame";
    }
}
