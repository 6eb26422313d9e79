namespace Fernhallow;

/// <summary>Shows a picture of a game from <see cref="CrossPromotionState"/>.</summary>
public abstract class ZeltCrossPicture : Component
{
    private Routine? _loading;

    public StageImage image
    {
        get => field ??= Require<StageImage>();
        set
        {
            field = value;
            Refresh();
        }
    } = null!;

    public ZeltGame? game
    {
        get;
        set
        {
            field = value;
            Refresh();
        }
    }

    public void Refresh()
    {
        if (game is { } shown && HasOwner) SetPicture(AddressOf(shown));
    }

    /// <param name="isExternal">It is an address, not the name of one of the game's own drawings.</param>
    public void SetPicture(string path, bool isExternal = true)
    {
        _loading?.Stop();
        _loading = Run(isExternal ? ShowFrom(image, path, Ending) : ShowOwn(image, path));
    }

    /// <summary>What can't be had leaves the picture as it was.</summary>
    internal static IEnumerator<Wait> ShowFrom(StageImage image, string address, CancellationToken ending)
    {
        if (!ServiceAddresses.IsSafe(address, toldBy: CrossPromotionState.Service)) yield break;
        var asked = Task.Run(() => WebPicture.Fetch(address, ending), ending);
        yield return Wait.For(asked);
        if (!asked.IsCompletedSuccessfully || asked.Result is not { } bytes) yield break;
        image.Texture?.Release();
        image.Texture = Texture.FromPng(bytes);
    }

    /// <summary>One of the game's drawings, which may still have to come from the disk.</summary>
    internal static IEnumerator<Wait> ShowOwn(StageImage image, string name)
    {
        var picture = Pictures.Get(name);
        while (picture.Page is { HasCome: false }) yield return Wait.Frame;
        image.Texture?.Release();
        image.Texture = Texture.Of(picture);
    }

    protected override void OnStarted() => Refresh();

    protected override void OnDestroyed() => image.Texture?.Release();

    private protected abstract string AddressOf(ZeltGame game);
}
