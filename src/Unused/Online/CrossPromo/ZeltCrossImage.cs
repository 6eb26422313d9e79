namespace Fernhallow;

/// <summary>Shows a picture of a game from <see cref="CrossPromotionState"/>.</summary>
public abstract class ZeltCrossImage : Component
{
    private Routine? _loading;

    public RenderTextureImage image
    {
        get => field ??= Require<RenderTextureImage>();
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
        _loading = Run(isExternal ? ShowFromAddress(image, path, CancellationToken) : ShowOwn(image, path));
    }

    /// <summary>What can't be had leaves the picture as it was.</summary>
    internal static IEnumerator<Wait> ShowFromAddress(RenderTextureImage image, string address, CancellationToken cancellationToken)
    {
        if (!ServiceAddresses.IsSafe(address, source: CrossPromotionState.Service)) yield break;
        var asked = Task.Run(() => WebImage.Fetch(address, cancellationToken), cancellationToken);
        yield return Wait.For(asked);
        if (!asked.IsCompletedSuccessfully || asked.Result is not { } bytes) yield break;
        image.Texture?.Release();
        image.Texture = Texture.FromPng(bytes);
    }

    /// <summary>One of the game's drawings, which may still have to come from the disk.</summary>
    internal static IEnumerator<Wait> ShowOwn(RenderTextureImage image, string name)
    {
        var picture = Sprites.Get(name);
        while (picture.Page is { IsAvailable: false }) yield return Wait.Frame;
        image.Texture?.Release();
        image.Texture = Texture.Of(picture);
    }

    protected override void OnStarted() => Refresh();

    protected override void OnDestroyed() => image.Texture?.Release();

    private protected abstract string AddressOf(ZeltGame game);
}
