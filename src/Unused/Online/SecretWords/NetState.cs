/*
 * Turns the raw answer to a sent code into one of two events. ZeltNetActions passes the text of a
 * finished request to SuccesfullCall and the error of any other to FailedCall. Listeners such as
 * ZeltNetInputField must subscribe before the answer arrives, because it isn't stored here.
 */
namespace Fernhallow;

public enum eRewardType
{
    GEMS = 0,
    COINS = 1,
}

public sealed class RewardBundle
{
    public string reward_type { get; init; } = "";
    public int quantity { get; init; }
}

/// <summary>Answer of the service that <see cref="ZeltNetActions"/> calls.</summary>
public sealed class PromoReward
{
    public string slug { get; init; } = "";
    public string game { get; init; } = "";
    public string token { get; init; } = "";
    public string status { get; init; } = "";
    public string created { get; init; } = "";
    public string reply { get; init; } = "";
    public IReadOnlyList<RewardBundle> bundles { get; init; } = [];
}

/// <summary>Raises events for the answers to codes that were sent.</summary>
public static class NetState
{
    public static event Action<PromoReward>? SuccesfullPromoEvent;

    public static event Action<string>? FailedPromoEvent;

    public static string REWARD_URL => ServiceAddresses.Of(CrossPromotionState.Service) + "/api/claim-reward";

    /// <summary>
    /// Ignores case and spaces: "Free Gems" becomes "freegems".
    /// </summary>
    public static string SlugKey(string s) => s.ToLowerInvariant().Replace(" ", "");

    public static void SuccesfullCall(string response)
    {
        // A finished request can still carry unreadable text, which is then reported as a failure,
        // so that listeners get an event either way.
        if (ServiceJson.Read<PromoReward>(response) is not { } reward)
        {
            FailedCall("The answer can't be read.");
            return;
        }
        Log.Info("WWW Succes: " + response);
        SuccesfullPromoEvent.Raise(reward);
    }

    public static void FailedCall(string error)
    {
        Log.Info("WWW Error: " + error);
        FailedPromoEvent.Raise(error);
    }
}
