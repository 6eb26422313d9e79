namespace Fernhallow.Bench;

/// <summary>Makes a figure walk between points, with a pause and a gesture at each end of the path.</summary>
public sealed class Stroll : Component
{
    private static readonly string[] _gestures = [FigureClips.Greet, "char_action_HappyTapFinish_1"];

    /// <summary>Points of the path in the world. The figure walks there and back.</summary>
    public IReadOnlyList<Vector2> Path { get; init; } = [];

    /// <summary>Speed in units of the world per second.</summary>
    public float Speed { get; init; } = 0.55f;

    /// <summary>Shortest and longest pause at an end of the path, in seconds.</summary>
    public (float Least, float Most) PauseRange { get; init; } = (1.5f, 4);

    protected override void OnStarted()
    {
        Owner.Add<SortedByFoot>();
        Run(Walk(Require<Figure>()));
    }

    private IEnumerator<Wait> Walk(Figure figure)
    {
        for (var round = 0; Path.Count > 1; round++)
        {
            var stops = round % 2 == 0 ? Path : [.. Path.Reverse()];
            figure.Play(FigureClips.Walk);
            foreach (var stop in stops)
            {
                while (Owner.Position != stop)
                {
                    var remaining = stop - Owner.Position;
                    var step = Speed * Time.Delta;
                    if (MathF.Abs(remaining.X) > 0.01f) figure.LooksLeft = remaining.X < 0;
                    Owner.Position = remaining.Length() <= step ? stop : Owner.Position + Vector2.Normalize(remaining) * step;
                    yield return Wait.Frame;
                }
            }
            figure.Play(FigureClips.Idle);
            yield return Wait.Seconds(Dice.Float(0.3f, 0.8f));
            figure.Play(Dice.Pick(_gestures));
            yield return Wait.Seconds(Dice.Float(PauseRange.Least, PauseRange.Most));
        }
    }
}
