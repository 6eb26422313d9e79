namespace Fernhallow;

/// <summary>Enlarges an advertisement that was made for a small screen, and moves it outwards by the same factor.</summary>
public sealed class CrossPromoScaler : Component
{
    /// <summary>Size of the screen for which the advertisement was made.</summary>
    public Vector2 originalSize { get; init; } = new(1024, 768);

    protected override void OnStarted()
    {
        var factor = MathF.Max(Screen.Width, Screen.Height) / originalSize.X;
        Owner.Transform.Scale = new Vector2(factor);
        Owner.Transform.Position *= factor;
    }
}
