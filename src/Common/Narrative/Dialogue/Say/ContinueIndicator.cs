namespace Fernhallow;

/// <summary>Shows a bouncing leaf while a line waits for a tap.</summary>
internal sealed class ContinueIndicator : Component
{
    private const float Height = 5;

    private Writer? _writer;
    private Image _image = null!; // set in OnStarted
    private float _baseHeight;

    protected override void OnStarted()
    {
        (_writer, _image) = (Owner.GetAbove<Writer>(), Require<Image>());
        _baseHeight = Owner.Transform.Position.Y;
    }

    protected override void OnFrame()
    {
        _image.Opacity = _writer is { IsWaitingForInput: true } ? 1 : 0;
        var hop = Height * (float)Math.Abs(Math.Sin(Time.RealSeconds * 3.4));
        Owner.Transform.Position = Owner.Transform.Position with { Y = _baseHeight + hop };
    }
}
