namespace Fernhallow;

/// <summary>Turns pages that lie side by side when the player swipes.</summary>
public sealed class UIDragger : Component, IDragged
{
    /// <summary>Distance that is added to each swipe, so that a short swipe also turns the page.</summary>
    private const float Lean = 400;

    private const float SnapSpeed = 4;

    private float _pointerStart;
    private float _contentStart;
    private float _snapFrom;
    private float _snapTo;
    private double _snapBegan;
    private bool _dragging;

    /// <summary>Parent of the pages, which moves.</summary>
    public Transform DragTarget { get; set; } = null!;
    public float MinX { get; set; } = -1;
    public float MaxX { get; set; } = -1;

    /// <summary>Width of a page.</summary>
    public float DeltaLimit { get; set; } = 1000;
    public float DragResistance { get; set; } = 1;

    /// <summary>Whether swipes can go on beyond the first and the last page.</summary>
    public bool Looped { get; set; } = true;

    public void OnDragBegan(Pointer pointer)
    {
        _pointerStart = pointer.Position.X;
        _contentStart = DragTarget.Position.X;
        _dragging = true;
    }

    public void OnDragged(Pointer pointer) => Place(_contentStart - (_pointerStart - pointer.Position.X) * DragResistance);

    public void OnDragEnded(Pointer pointer)
    {
        _dragging = false;
        var x = DragTarget.Position.X;
        var target = PageAt(x + (x > _contentStart ? Lean : -Lean) + pointer.Delta.X);
        if (!Looped) target = Math.Clamp(target, Math.Min(MinX, MaxX), Math.Max(MinX, MaxX));
        Snap(x, target, began: Time.Seconds);
    }

    public void FakeSwipeLeft() => FakeSwipe(-25);

    public void FakeSwipeRight() => FakeSwipe(25);

    /// <summary>Turns a page as a short swipe does. The first tenth of a second of the animation is skipped.</summary>
    public void FakeSwipe(float FakeSwipeDelta)
    {
        var from = DragTarget.Position.X;
        Place(from + FakeSwipeDelta * DragResistance);
        Snap(from, PageAt(DragTarget.Position.X + (FakeSwipeDelta > 0 ? Lean : -Lean) + FakeSwipeDelta), Time.Seconds - 0.1);
    }

    public void ResetContent()
    {
        Place(0);
        Snap(0, 0, Time.Seconds);
    }

    protected override void OnCreated() => Snap(DragTarget.Position.X, DragTarget.Position.X, 0);

    protected override void OnFrame()
    {
        if (_dragging) return;
        var progress = (float)(Time.Seconds - _snapBegan) * SnapSpeed;
        if (progress > 0) Place(_snapFrom + (_snapTo - _snapFrom) * Math.Min(progress, 1));
    }

    private void Snap(float from, float to, double began) => (_snapFrom, _snapTo, _snapBegan) = (from, to, began);

    private float PageAt(float x) => MathF.Round(x / DeltaLimit, MidpointRounding.ToEven) * DeltaLimit;

    private void Place(float x) => DragTarget.Position = DragTarget.Position with { X = x };
}
