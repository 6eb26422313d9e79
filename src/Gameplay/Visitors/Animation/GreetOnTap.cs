namespace Fernhallow;

/// <summary>Whoever is tapped while busy looks up for a moment.</summary>
public sealed class GreetOnTap : TapReaction
{
    public required CharacterAnimatorController Neighbour { get; init; }

    /// <summary>Whoever only walks past somebody with a wish takes no tap from it.</summary>
    protected override void Answer(Vector2 touched)
    {
        var behind = CharactersManager.Instance?.CharactersInScene.Find(
            n => n._CharacterCollider is { Running: true } wish && wish.Contains(touched));
        if (behind != null)
        {
            behind.OnRequestClick();
            return;
        }
        Neighbour.GreetInPassing();
        Neighbour.Owner.Get<CharacterRequest>()?.ExplainCrying();
    }
}
