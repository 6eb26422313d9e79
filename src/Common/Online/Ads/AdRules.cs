using System.Security.Cryptography;

namespace Fernhallow;

/// <summary>What a service has to know about the player before it may send a video: children get what is for children, and nobody follows
/// them.</summary>
internal static class AdRules
{
    /// <summary>The service's own number in the text that the form of consent leaves.</summary>
    private const string Provider = "2878";

    private const string Teen = "MAX_AD_CONTENT_RATING_T";
    private const string Cache = "social_cache";
    private const int Adapters = 12;

    /// <summary>It reads digits only.</summary>
    private const int NumericAdapter = 11;

    /// <summary>The player has chosen, or will have to: until then nothing is allowed.</summary>
    private static bool IsConsentRequired => AdConsent.IsObtained || Region.IsEurope;

    /// <summary>Nothing is chosen for a child, nor for whoever has refused or is still to be asked.</summary>
    internal static bool AllowsPersonalAds =>
        !CCPA.isMinor() && ReadConsent(Preferences.GetText(AdConsent.ProvidersKey), IsConsentRequired) == true;

    internal static void ApplyTo(IMediation service, BasicSetupData? settings)
    {
        var isMinor = CCPA.isMinor();
        foreach (var (name, value) in Rules(isMinor, isMinor ? Teen : ContentRating(settings))) service.SetOption(name, value);
        if (isMinor) return;
        var providers = Preferences.GetText(AdConsent.ProvidersKey);
        // why it was decided so
        if (!providers.Contains('~')) Log.Info((IsConsentRequired ? "false " : "true ") + (providers.Length == 0 ? 1 : 0));
        if (ReadConsent(providers, IsConsentRequired) is { } consent) service.SetConsent(consent);
    }

    /// <summary>After the rules, which allow everything: what is fetched ahead are pictures, no films.</summary>
    internal static void CacheOnlyImages(IMediation service) => service.SetOption(Cache, "IMAGE");

    /// <summary>What the networks behind a service want to know, in the order in which they want it.</summary>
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

    /// <param name="providers">The version of the text, and behind "~" the numbers of all who may choose videos for the player.</param>
    /// <returns>Null for a text of an unknown version.</returns>
    internal static bool? ReadConsent(string providers, bool isAsked) => providers.Split('~') switch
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
