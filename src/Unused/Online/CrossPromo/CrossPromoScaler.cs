namespace Fernhallow;

/// <summary>Enlarges a card that was made for a small screen, and moves it as far out as it grows.</summary>
public sealed class CrossPromoScaler : Component
{
    /// <summary>The screen for which it was made.</summary>
    public Vector2 originalSize { get; init; } = new(1024, 768);

    protected override void OnStarted()
    {
        var factor = MathF.Max(Screen.Width, Screen.Height) / originalSize.X;
        Owner.Transform.Scale = new Vector2(factor);
        Owner.Transform.Position *= factor;
    }
}
