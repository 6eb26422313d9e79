/*
 * Offers one button for each kind of ad and logs the answers to video ads and interstitials, so
 * that a tester sees which callbacks arrive. The calls go through Zelt.Ads; while that is null, a
 * press does nothing.
 */
namespace Fernhallow;

/// <summary>Test page for the three kinds of ads that give a reward.</summary>
#pragma warning disable CS8981 // scenes refer to this class by its lower-case name
public sealed class test : Component
#pragma warning restore CS8981
{
    internal static SceneObject Compose() => Ui.Container(nameof(test), RectLayout.Fill(), DevUi.OperationButtons(RectLayout.Fill(),
        ("CallVideoAd", static () => CallVideoAd("FreeCoins")), ("CallInterstitial", CallInterstitial), ("CallOfferwall", CallOfferwall)))
        .With(new test());

    public static void CallVideoAd(string placement) =>
        Zelt.Ads?.ShowVideoAd(static (_, completed) => Log.Info($"Video Reward: {completed}"), placement);

    /// <summary>
    /// Each of the three callbacks logs a line of its own, so the log also shows their order.
    /// </summary>
    public static void CallInterstitial() => Zelt.Ads?.LoadInterstitial(static () => Log.Info("Interstitial Loaded!"),
        static () => Log.Info("Interstitial Reward!"), static _ => Log.Info("Interstitial Closed!"));

    public static void CallOfferwall() => Zelt.Ads?.ShowOfferwall(null);
}
