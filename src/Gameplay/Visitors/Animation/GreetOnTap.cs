namespace Fernhallow;

/// <summary>Makes a neighbour greet when the player taps it although it has no wish.</summary>
public sealed class GreetOnTap : TapReaction
{
    public required CharacterAnimatorController Neighbour { get; init; }

    /// <summary>
    /// Makes the neighbour greet. If the tap has also hit another neighbour that has a wish, the tap counts for that wish instead.
    /// </summary>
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
