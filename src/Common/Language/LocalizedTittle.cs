namespace Fernhallow;

/// <summary>Shows the title of the first picture a moment after it has come.</summary>
public sealed class LocalizedTittle : Component
{
    public required Image picture { get; init; }

    /// <summary>Only the first one is shown.</summary>
    public IReadOnlyList<Sprite?> Tittles { get; init; } = [];

    protected override void OnStarted() => Run(Show());

    private IEnumerator<Wait> Show()
    {
        yield return Wait.Seconds(1);
        if (Tittles.FirstOrDefault() is { } title) picture.Sprite = title;
        else picture.Enabled = false;
    }
}
