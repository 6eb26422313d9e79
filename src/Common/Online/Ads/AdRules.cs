using System.Security.Cryptography;

namespace Fernhallow;

/// <summary>Tells an ad service how to treat this player. Children get only ads that are made for children, and are not tracked.</summary>
internal static class AdRules
{
    /// <summary>The number of the ad service in <see cref="AdConsent.ProvidersKey"/>.</summary>
    private const string Provider = "2878";

    private const string Teen = "MAX_AD_CONTENT_RATING_T";
    private const string Cache = "social_cache";
    private const int Adapters = 12;

    /// <summary>Index of the ad network that expects digits instead of "true" and "false".</summary>
    private const int NumericAdapter = 11;

    /// <summary>
    /// Whether ads may be personalised only with the player's consent. This is so in Europe, and everywhere after the player has answered
    /// the question.
    /// </summary>
    private static bool IsConsentRequired => AdConsent.IsObtained || Region.IsEurope;

    /// <summary>
    /// Whether ads may be personalised. False for children, for players who have refused, and for players who still have to be asked.
    /// </summary>
    internal static bool AllowsPersonalAds =>
        !CCPA.isMinor() && ReadConsent(Preferences.GetText(AdConsent.ProvidersKey), IsConsentRequired) == true;

    internal static void ApplyTo(IMediation service, BasicSetupData? settings)
    {
        var isMinor = CCPA.isMinor();
        foreach (var (name, value) in Rules(isMinor, isMinor ? Teen : ContentRating(settings))) service.SetOption(name, value);
        if (isMinor) return;
        var providers = Preferences.GetText(AdConsent.ProvidersKey);
        // If no list of providers is stored, the player's region decides whether ads may be personalised. Only this case is logged.
        if (!providers.Contains('~')) Log.Info((IsConsentRequired ? "false " : "true ") + (providers.Length == 0 ? 1 : 0));
        if (ReadConsent(providers, IsConsentRequired) is { } consent) service.SetConsent(consent);
    }

    /// <summary>
    /// Lets the service load only images in advance, and no videos. It has to be called after <see cref="ApplyTo"/>, which allows both.
    /// </summary>
    internal static void CacheOnlyImages(IMediation service) => service.SetOption(Cache, "IMAGE");

    /// <summary>Returns the options for the ad networks behind a service, in the order in which they expect them.</summary>
    private static IEnumerable<(string Name, string Value)> Rules(bool isMinor, string contentRating)
    {
        var child = isMinor ? "true" : "false";
        foreach (var name in (string[])["do_not_sell", "is_deviceid_optout", "is_child_directed", "network_child_directed",
            "families_certified", "display_child_directed", "display_under_age"]) yield return (name, child);
        yield return ("display_content_rating", contentRating);
        yield return (Cache, "ALL");
        yield return ("social_mixed_audience", child);
        for (var adapter = 1; adapter <= Adapters; adapter++)
            yield return ($"adapter{adapter}_child_directed", adapter == NumericAdapter ? isMinor ? "1" : "0" : child);
    }

    internal static string ContentRating(BasicSetupData? settings) =>
        settings is not { isGlobalAudience: true } ? Teen : settings.admobRating switch
        {
            AdmobContentRating.ParentalGuidance => "MAX_AD_CONTENT_RATING_PG",
            AdmobContentRating.MatureAudience => "MAX_AD_CONTENT_RATING_MA",
            AdmobContentRating.General => "MAX_AD_CONTENT_RATING_G",
            _ => Teen,
        };

    /// <summary>Reads whether the player allows this ad service to personalise ads.</summary>
    /// <param name="providers">A version number, and after "~" the numbers of all providers that may personalise ads.</param>
    /// <param name="isAsked">Whether the player's consent is required. If no consent is stored, ads may be personalised only where it isn't
    /// required.</param>
    /// <returns>Null if the version is unknown.</returns>
    internal static bool? ReadConsent(string providers, bool isAsked) => providers.Split('~') switch
    {
        [_] => !isAsked,
        ["1" or "2", var allowed, ..] => allowed.Split('.').Contains(Provider),
        _ => null,
    };

    /// <summary>Returns a random ID. It is different at each start, so that the player can't be tracked by it.</summary>
    internal static string NewUserId()
    {
        var parts = Enumerable.Range(0, 7).Select(static _ => RandomNumberGenerator.GetInt32(1000, 10000)).ToArray();
        return $"{parts[0]}-{parts[1]}-{parts[2]}{parts[3]}{parts[4]}-{parts[5]}{parts[6]}";
    }
}
