namespace Fernhallow;

/// <summary>A card that advertises another game. A tap opens the game's store page, and the cross hides the card.</summary>
public sealed class CrossPromoItem : Component
{
    private const float FromTop = 0.5f;
    private const float ToPop = 0.4f;
    private const float Exit = 0.25f;

    private CrossPromoPromotedApplication? _adApp;
    private CrossPromoManager.AdDirection _showDirection;
    private bool _isShowing;

    public static event Action? OnCloseCrossPromo;

    public required RenderTextureImage promoImage { get; init; }

    /// <summary>Label for the game's name. Null on small cards, which have no space for text.</summary>
    public Label? Name { get; init; }

    public Label? Line { get; init; }

    /// <summary>The coloured background of the text.</summary>
    public Image? Background { get; init; }

    /// <summary>Whether the card's picture could be loaded.</summary>
    public bool IsLoaded { get; private set; }

    public void SetData(CrossPromoPromotedApplication app, CrossPromoMedia media)
    {
        _adApp = app;
        promoImage.Texture?.Release();
        promoImage.Texture = CrossPromoImageFiles.PathOf(app, media) is { } file ? Texture.FromPng(File.ReadAllBytes(file)) : null;
        IsLoaded = promoImage.Texture != null;
        var (line, color) = CrossPromoCards.Describe(app.id);
        Name?.Text = app.name;
        Line?.Text = line;
        Background?.Tint = color;
        if (IsLoaded) FillFrame(promoImage.Texture!);
        else Log.Info("[CrossPromo] failed to load texture from " + media.filename);
    }

    public void ShowItem(CrossPromoManager.AdDirection direction, SceneObject? newParent)
    {
        if (!IsLoaded || _adApp is not { } app) return;
        // An animation may still be closing the card. It is ended now, because it would hide the card at its end.
        Tweens.Kill(Owner.Transform, complete: true);
        if (newParent != null) newParent.Children.Add(Owner);
        else Owner.SiblingIndex = Owner.Parent!.Children.Count - 1;
        Owner.Active = _isShowing = true;
        if (ServiceAddresses.IsSafe(app.impressionUrl, source: CrossPromoManager.Service))
        {
            HttpRequestCore.Instance?.HTTPGET(app.impressionUrl, answer => Log.Info(answer.IsDone
                ? $"[CrossPromo] Impression tracking Received for app: {app.name}"
                : $"[CrossPromo] Impression tracking Error: {answer.Error} for app: {app.name}"));
        }
        _showDirection = direction;
        Owner.Transform.Scale = Vector2.One;
        var position = Owner.Transform.Position;
        if (direction == CrossPromoManager.AdDirection.Top)
        {
            Owner.Transform.Position = position + new Vector2(0, Screen.Height);
            Owner.Transform.MoveTo(position, FromTop).With(Ease.OutBack);
        }
        else if (direction == CrossPromoManager.AdDirection.Pop)
        {
            Owner.Transform.Scale = Vector2.Zero;
            Owner.Transform.ScaleTo(Vector2.One, ToPop).With(Ease.OutBack);
        }
    }

    public void HideItem()
    {
        if (!_isShowing)
        {
            Owner.Active = false;
            return;
        }
        _isShowing = false;
        if (_showDirection == CrossPromoManager.AdDirection.None)
        {
            Owner.Active = false;
            OnCloseCrossPromo.Raise();
            return;
        }
        Tweens.Kill(Owner.Transform, complete: true);
        Owner.Transform.ScaleTo(Vector2.Zero, Exit).With(Ease.InBack).OnComplete(() => Owner.Active = false);
    }

    public void GoToGame()
    {
        if (_adApp is not { } app) return;
        var address = app.GetStoreURL();
        Log.Info("[CrossPromo] open url: " + address);
        if (address.StartsWith("https://", StringComparison.Ordinal)) ExternalLinks.Open(address, address);
    }

    protected override void OnDestroyed() => promoImage.Texture?.Release();

    /// <summary>Scales the picture so that it fills the frame. Parts that don't fit are cut off.</summary>
    private void FillFrame(Texture picture)
    {
        var frame = promoImage.Owner.Parent!.Transform.Bounds.Size;
        var scale = MathF.Max(frame.X / picture.Width, frame.Y / picture.Height);
        promoImage.Owner.Rect = RectLayout.Center(picture.Width * scale, picture.Height * scale);
    }
}
