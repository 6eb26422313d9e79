namespace Fernhallow;

/// <summary>Makes a neighbour greet when the player taps it although it has no wish.</summary>
public sealed class GreetOnTap : TapReaction
{
    public required CharacterAnimatorController Neighbour { get; init; }

    /// <summary>Greets. If another neighbour behind this one has a wish and was tapped, too, that neighbour gets the tap instead.</summary>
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
