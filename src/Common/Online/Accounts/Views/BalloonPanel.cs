namespace Fernhallow;

/// <summary>
/// The animated picture on the left of the account window. It is created when the window is first opened, because most players never open
/// it.
/// </summary>
public sealed class BalloonPanel : Component
{
    private Animator? _balloon;

    public void Show()
    {
        if (_balloon != null) return;
        var sky = BalloonScenery.Compose();
        _balloon = sky.Get<Animator>();
        sky.SetParent(Owner, keepWorld: false);
    }

    /// <summary>Plays a clip of the balloon, if the picture is visible.</summary>
    public void Play(string clip)
    {
        if (_balloon is { Running: true }) _balloon.Play(clip);
    }
}
