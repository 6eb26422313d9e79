namespace Fernhallow.Bench;

/// <summary>Lets the figure beside it walk from point to point, look around there and go on, forever.</summary>
public sealed class Stroll : Component
{
    private static readonly string[] _gestures = [FigureClips.Greet, "char_action_HappyTapFinish_1"];

    /// <summary>Points of the world, visited there and back.</summary>
    public IReadOnlyList<Vector2> Path { get; init; } = [];

    /// <summary>Units a second.</summary>
    public float Speed { get; init; } = 0.55f;

    /// <summary>Shortest and longest rest at an end of the path.</summary>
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
                    var way = stop - Owner.Position;
                    var step = Speed * Time.Delta;
                    if (MathF.Abs(way.X) > 0.01f) figure.LooksLeft = way.X < 0;
                    Owner.Position = way.Length() <= step ? stop : Owner.Position + Vector2.Normalize(way) * step;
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
