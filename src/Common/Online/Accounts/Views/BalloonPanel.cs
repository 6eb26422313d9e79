namespace Fernhallow;

/// <summary>The picture beside all panels. Drawn when somebody first opens them: most players never do.</summary>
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

    /// <summary>Tells how it goes, if somebody is looking.</summary>
    public void Play(string clip)
    {
        if (_balloon is { Running: true }) _balloon.Play(clip);
    }
}
