using System.Security.Cryptography;

namespace Fernhallow.Online;

/// <summary>What a service has to know about the player before it may send a video: children get what is for children, and nobody follows
/// them.</summary>
internal static class VideoRules
{
    /// <summary>The service's own number in the text that the form of consent leaves.</summary>
    private const string Provider = "2878";

    private const string Teen = "MAX_AD_CONTENT_RATING_T";

    internal static void Tell(IMediation service, BasicSetupData? settings)
    {
        var isMinor = CCPA.isMinor();
        var flag = isMinor ? "true" : "false";
        foreach (var name in (string[])["do_not_sell", "is_deviceid_optout", "is_child_directed", .. service.ChildFlags])
            service.Tell(name, flag);
        service.Tell("max_ad_content_rating", isMinor ? Teen : ContentRating(settings));
        if (isMinor) return;
        if (Consent(Preferences.GetText(AdConsent.ProvidersKey), AdConsent.IsObtained || Region.IsEurope) is { } consent)
            service.SetConsent(consent);
    }

    internal static string ContentRating(BasicSetupData? settings) =>
        settings is not { isGlobalAudience: true } ? Teen : settings.admobRating switch
    {
        AdmobContentRating.ParentalGuidance => "MAX_AD_CONTENT_RATING_PG",
        AdmobContentRating.MatureAudience => "MAX_AD_CONTENT_RATING_MA",
        AdmobContentRating.General => "MAX_AD_CONTENT_RATING_G",
        _ => Teen,
    };

    /// <param name="providers">The version of the text, and behind "~" the numbers of all who may choose videos for the player.</param>
    /// <param name="isAsked">The player has answered the form, or will have to: until then nothing is allowed.</param>
    /// <returns>Null for a text of an unknown version.</returns>
    internal static bool? Consent(string providers, bool isAsked) => providers.Split('~') switch
    {
        [_] => !isAsked,
        ["1" or "2", var allowed, ..] => allowed.Split('.').Contains(Provider),
        _ => null,
    };

    /// <summary>Another one at each start, so that it leads to nobody.</summary>
    internal static string NewUserId()
    {
        var parts = Enumerable.Range(0, 7).Select(static _ => RandomNumberGenerator.GetInt32(1000, 10000)).ToArray();
        return $"{parts[0]}-{parts[1]}-{parts[2]}{parts[3]}{parts[4]}-{parts[5]}{parts[6]}";
    }
}
