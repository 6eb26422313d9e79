namespace Fernhallow;

/// <summary>Sets the picture with the game's title on the loading screen, one second after the screen has opened.</summary>
public sealed class LocalizedTittle : Component
{
    public required Image picture { get; init; }

    /// <summary>Pictures of the title. Only the first one is used. Without any, the image is hidden.</summary>
    public IReadOnlyList<Sprite?> Tittles { get; init; } = [];

    protected override void OnStarted() => Run(Show());

    private IEnumerator<Wait> Show()
    {
        yield return Wait.Seconds(1);
        if (Tittles.FirstOrDefault() is { } title) picture.Sprite = title;
        else picture.Enabled = false;
    }
}
