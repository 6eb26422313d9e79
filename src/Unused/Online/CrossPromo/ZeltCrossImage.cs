namespace Fernhallow;

/// <summary>Base class of components that show an image of a game from <see cref="CrossPromotionState"/>.</summary>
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

    /// <param name="isExternal">True if the path is a web address. False if it is the name of one of this game's own drawings.</param>
    public void SetPicture(string path, bool isExternal = true)
    {
        _loading?.Stop();
        _loading = Run(isExternal ? ShowFromAddress(image, path, CancellationToken) : ShowOwn(image, path));
    }

    /// <summary>Downloads and shows an image. If this fails, the previous image stays visible.</summary>
    internal static IEnumerator<Wait> ShowFromAddress(RenderTextureImage image, string address, CancellationToken cancellationToken)
    {
        if (!ServiceAddresses.IsSafe(address, source: CrossPromotionState.Service)) yield break;
        var asked = Task.Run(() => WebImage.Fetch(address, cancellationToken), cancellationToken);
        yield return Wait.For(asked);
        if (!asked.IsCompletedSuccessfully || asked.Result is not { } bytes) yield break;
        image.Texture?.Release();
        image.Texture = Texture.FromPng(bytes);
    }

    /// <summary>Shows one of the game's own drawings, as soon as it is loaded.</summary>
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
