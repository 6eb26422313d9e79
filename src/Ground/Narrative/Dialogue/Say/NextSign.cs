namespace Fernhallow;

/// <summary>Seen while a line waits for a tap, and nods a little.</summary>
internal sealed class NextSign : Component
{
    private const float Height = 5;

    private Writer? _writer;
    private Image _picture = null!; // both set in OnStarted
    private float _at;

    protected override void OnStarted()
    {
        (_writer, _picture) = (Owner.GetAbove<Writer>(), Require<Image>());
        _at = Owner.Transform.Position.Y;
    }

    protected override void OnFrame()
    {
        _picture.Opacity = _writer is { IsWaitingForInput: true } ? 1 : 0;
        var hop = Height * MathF.Abs(MathF.Sin((float)Time.RealSeconds * 3.4f));
        Owner.Transform.Position = Owner.Transform.Position with { Y = _at + hop };
    }
}
