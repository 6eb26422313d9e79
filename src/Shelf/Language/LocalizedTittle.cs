namespace Fernhallow.Presentation;

/// <summary>Shows the game's title a moment after the first picture has come.</summary>
public sealed class LocalizedTittle : Component
{
    public required Image picture { get; init; }

    /// <summary>Only the first one is shown.</summary>
    public IReadOnlyList<Picture?> Tittles { get; init; } = [];

    protected override void OnStarted() => Run(Show());

    private IEnumerator<Wait> Show()
    {
        yield return Wait.Seconds(1);
        if (Tittles.FirstOrDefault() is { } title) picture.Picture = title;
        else picture.Enabled = false;
    }
}
