/*
 * Measures frames of a scene without sprites or a camera, in which every tenth object has a
 * component with a frame hook. Drawing is skipped, so the result shows the cost of updating
 * objects.
 */
namespace Fernhallow.Bench;

/// <summary>The engine's own work in a frame with many objects.</summary>
public sealed class ObjectsFigure : IFigure
{
    public string Name => "objects";
    public string Goal => "10,000 objects, a tenth with a frame hook: under 0.5 ms a frame, nothing allocated";

    public string Measure()
    {
        using var game = new HeadlessGame();
        for (var i = 0; i < 10_000; i++)
        {
            var thing = new SceneObject("thing") { Position = new Vector2(i, i) };
            if (i % 10 == 0) thing.Components.Add(new Worker());
            game.Spawn(thing);
        }
        // The objects exist before this call, so the bytes are those of the frames alone.
        var (milliseconds, bytes) = Timing.Of(() =>
        {
            Loop.Frame(1 / 60f);
            Loop.SkipDrawing();
        });
        return $"{milliseconds:0.000} ms, {bytes} bytes a frame";
    }

    private sealed class Worker : Component
    {
        private int _frames;

        protected override void OnFrame() => _frames++;
    }
}
