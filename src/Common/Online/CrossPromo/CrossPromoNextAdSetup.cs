namespace Fernhallow;

/// <summary>The game and the picture that will be shown next, for each size of card.</summary>
public sealed class CrossPromoNextAdSetup
{
    private readonly Dictionary<CrossPromoMedia.ImageSize, (CrossPromoPromotedApplication App, CrossPromoMedia Media)> _placementAds = [];

    public bool HasNextAdInfo(CrossPromoMedia.ImageSize size) => _placementAds.ContainsKey(size);

    public (CrossPromoPromotedApplication App, CrossPromoMedia Media) GetNextAdInfo(CrossPromoMedia.ImageSize size) => _placementAds[size];

    public void SetAdInfoForPlacements(CrossPromoMedia.ImageSize size, CrossPromoPromotedApplication app, CrossPromoMedia media) =>
        _placementAds[size] = (app, media);

    public void SetEmptyAdInfoForPlacements(CrossPromoMedia.ImageSize size) => _placementAds.Remove(size);
}
