namespace Fernhallow;

/// <summary>
/// The controls that are always visible over a scene. They are hidden together, for example during a photo or a dialogue.
/// </summary>
public abstract class ScreenControls : Component
{
    public Group InGameUI { get => field ??= Owner.Get<Group>() ?? Owner.Add<Group>(); set; } = null!;

    /// <summary>Positions of all controls on the screen, with the captions below them. Controls that are hidden now are included.</summary>
    public IEnumerable<RectF> Bounds => Owner.Children.Select(BoundsWithChildren);

    /// <summary>Positions of the visible controls on the screen, with the captions below them.</summary>
    internal IEnumerable<RectF> VisibleBounds => Owner.Children.Where(static c => c.GetBelow<Image>().Any()).Select(BoundsWithChildren);

    private static RectF BoundsWithChildren(SceneObject control) =>
    control.GetBelow<Label>(includeInactive: true).Select(static l => BoundsOf(l.Owner))
        .Aggregate(BoundsOf(control), static (all, l) => all with { Min = Vector2.Min(all.Min, l.Min) });

    private static RectF BoundsOf(SceneObject part) => part.Transform.Bounds.Transform(part.Transform.LocalToWorld);

    public void EnableInGameUI(bool enable, float alpha, float duration)
    {
        InGameUI.Interactable = enable;
        Tweens.Kill(InGameUI);
        if (duration > 0) InGameUI.FadeTo(alpha, duration).With(Ease.Linear);
        else InGameUI.Opacity = alpha;
    }

    public bool IsEnable() => InGameUI.Interactable;
}
