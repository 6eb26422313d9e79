/*
 * Each public method picks a size and ends in Show, which does nothing until _appConfig is set.
 * The first Show finds or creates the card for that size, and the second decides whether an advert
 * may appear: enough time has passed, one is prepared, and its picture exists and loads. After a
 * success, or a refusal for lack of a usable picture, PrepareNextAd runs for the same size. The
 * result tells the caller whether a card was shown.
 */
using System.Globalization;

namespace Fernhallow;

/// <summary>The places on the screen where other games can be advertised.</summary>
public sealed partial class CrossPromoManager
{
    /// <summary>
    /// Holds one card for each size, used again for later adverts. A card may have been destroyed
    /// in the meantime, so Show checks that it is alive.
    /// </summary>
    private readonly Dictionary<CrossPromoMedia.ImageSize, CrossPromoItem> _items = [];

    /// <summary>Creates the card for a size. It is called when a card of this size is first shown.</summary>
    public Func<CrossPromoMedia.ImageSize, CrossPromoItem> CreateCard { get; init; } = CrossPromoCards.Compose;

    /// <summary>The canvas for all cards that aren't given another parent.</summary>
    private SceneObject DefaultParent
    {
        get
        {
            if (field.Alive()) return field;
            field = Ui.Canvas("Sister games", 880);
            Owner.Children.Add(field);
            return field;
        }
    } = null!;

    public bool ShowBanner(AdDirection direction) => Show(CrossPromoMedia.ImageSize.LargeBanner, direction);

    public bool ShowIcon(AdDirection direction) => Show(CrossPromoMedia.ImageSize.Icon, direction);

    public bool ShowPopup(AdDirection direction) => Show(CrossPromoMedia.ImageSize.InlineRectangle, direction);

    public bool ShowRectangle(AdDirection direction) => Show(CrossPromoMedia.ImageSize.Rectangle, direction);

    /// <returns>False if there was nothing to show.</returns>
    public bool ShowFullscreen(SceneObject? newParent = null) => Show(
        Screen.Height >= Screen.Width ? CrossPromoMedia.ImageSize.InterstitialPortrait : CrossPromoMedia.ImageSize.InterstitialLandscape,
        AdDirection.None, newParent);

    private bool Show(CrossPromoMedia.ImageSize size, AdDirection direction, SceneObject? newParent = null)
    {
        if (_appConfig is not { } config) return false;
        if (!_items.TryGetValue(size, out var item) || !item.Alive())
        {
            _items[size] = item = CreateCard(size);
            DefaultParent.Children.Add(item.Owner);
            // Set once, after the card has its parent, because a world position depends on the
            // parent. Without a place, the card keeps the position from its own layout.
            if (ParentOf(size) is { } place) item.Owner.Transform.WorldPosition = place.WorldPosition;
        }
        // Reading or deleting the picture file can fail. The card is then hidden at once, and the
        // caller gets false.
        try
        {
            return Show(item, config, size, direction, newParent);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Error("[CrossPromo] Exception: " + exception);
            item.Owner.Active = false;
            return false;
        }
    }

    private bool Show(CrossPromoItem item, CrossPromoCurrentApplication config, CrossPromoMedia.ImageSize size,
        AdDirection direction, SceneObject? parent)
    {
        // With a spacing of 60 and a last time of 1000, a call at 1045 is refused and one at 1060
        // passes. A negative difference, after the clock was set back, doesn't block, and neither
        // does a missing or unreadable time.
        if (config.spacingLength != 0
            && long.TryParse(Preferences.GetText(PrefsLastImpressionTimeKey), CultureInfo.InvariantCulture, out var last)
            && Now - last is var elapsed && elapsed >= 0 && elapsed < config.spacingLength)
        {
            Log.Warning(
                $"[CrossPromo] too early to show new ad, seconds since last impression: {elapsed} (waiting: {config.spacingLength})");
            // The prepared advert isn't used up here, so it remains for a later call.
            item.HideItem();
            return false;
        }
        if (!_nextAdSetup.HasNextAdInfo(size))
        {
            Log.Info("[CrossPromo] not ready to show ad for placement: " + size);
            return Refuse(item, size);
        }
        var (app, media) = _nextAdSetup.GetNextAdInfo(size);
        _nextAdSetup.SetEmptyAdInfoForPlacements(size);
        // The path is also null if the service sent a name that isn't allowed.
        if (CrossPromoImageFiles.PathOf(app, media) is not { } file || !File.Exists(file))
        {
            Log.Info($"[CrossPromo] {media.filename}file isn't present on filesystem (removed manually?), can't show");
            return Refuse(item, size);
        }
        item.SetData(app, media);
        if (!item.IsLoaded)
        {
            File.Delete(file); // the file can't be read, and has to be deleted so that the picture is downloaded again
            return Refuse(item, size);
        }
        // Stored only once the picture has loaded, so a refused advert doesn't start a new waiting
        // time.
        Preferences.Set(PrefsLastImpressionTimeKey, Now.ToString(CultureInfo.InvariantCulture));
        Log.Info($"[CrossPromo] showing ad of size {size} for {app.id}");
        item.ShowItem(direction, parent);
        Run(PrepareNextAd(size));
        return true;
    }

    /// <summary>
    /// Gives only a position to copy; the card itself stays under DefaultParent.
    /// </summary>
    private Transform? ParentOf(CrossPromoMedia.ImageSize size) => size switch
    {
        CrossPromoMedia.ImageSize.LargeBanner => bannerPositionTransform,
        CrossPromoMedia.ImageSize.Icon => iconPositionTransform,
        _ => null,
    };

    /// <summary>
    /// Closes a card that may still be open from an earlier advert, and requests a replacement. The
    /// result is always false, so that Show can return it directly.
    /// </summary>
    private bool Refuse(CrossPromoItem item, CrossPromoMedia.ImageSize size)
    {
        item.HideItem();
        Run(PrepareNextAd(size));
        return false;
    }
}
