using Fernhallow.Village;

namespace Fernhallow.Visitors;

/// <summary>Whoever is tapped while busy looks up for a moment.</summary>
public sealed class Greets : AnswersTap
{
    public required CharacterAnimatorController Neighbour { get; init; }

    protected override void Answer(Vector2 touched) => Neighbour.GreetInPassing();
}
