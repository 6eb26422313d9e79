namespace Fernhallow;

/// <summary>Moment that gives coins or gems for watching an ad, and then stays away for a while.</summary>
public sealed class AdCurrencyInteractionController : SnuvelInteractionController
{
    internal const int DefaultCooldownMinutes = 60;

    private const int MaxPieces = 10;

    private static readonly Vector2 _overTheVillage = new(0.5f, 0.35f);

    public string adIdentifier { get; init; } = "";
    public int cooldownInMinutes { get; init; } = DefaultCooldownMinutes;
    public int minCoins { get; init; } = 100;
    public int maxCoins { get; init; } = 120;
    public int minGems { get; init; } = 5;
    public int maxGems { get; init; } = 7;

    /// <summary>Probability that the reward is gems, from 0 to 1.</summary>
    public float gemProbability { get; init; }

    /// <summary>Whether the player is told about the reward and asked before the ad starts.</summary>
    public bool asksFirst { get; init; }

    /// <summary>Object from which the reward flies. By default it is the moment itself.</summary>
    public SceneObject? particlesTransformSpawn { get; set; }

    public CurrencyType rewardCurrency { get; private set; }

    public override void Init()
    {
        Log.Info("AdCurrencyInteractionController Init".SetColor("green"));
        base.Init();
        rewardCurrency = Dice.Unit() < gemProbability ? CurrencyType.Gems : CurrencyType.Coins;
        CheckAdAvailability();
        particlesTransformSpawn ??= Owner;
    }

    public static bool CanPlayRewardedAd() => Zelt.Ads?.IsAdAvaible() == true && SnuvelActivitiesManager.HasUnlockedMinCharacters;

    public void CheckAdAvailability()
    {
        EnableCollider(false);
        if (CanPlayRewardedAd()) EnableCollider(true);
        else PlayExitAnimation();
    }

    public override void InitNoFlowchartInteraction()
    {
        if (!asksFirst)
        {
            PlayRewardedAd();
            return;
        }
        var question = rewardCurrency == CurrencyType.Gems ? Localization.GetFormat("Balloon_Gems", Numbers.Format(minGems))
            : Localization.GetFormat("Balloon_Coins", Numbers.Format(minCoins));
        RestAdButton.Ask(Ui.Key("Balloon_Title"), question, PlayRewardedAd);
    }

    public void PlayRewardedAd()
    {
        if (!Destroyed) EnableCollider(false); // otherwise a second tap would start a second ad
        Zelt.Ads?.ShowVideoAd((_, isCompleted) => OnAdEnded(isCompleted), adIdentifier);
    }

    public override void PlayExitAnimation()
    {
        if (!Destroyed) base.PlayExitAnimation();
        SetAppearDate();
    }

    /// <summary>Sets the time from which the moment may come again.</summary>
    public void SetAppearDate()
    {
        var rules = activityController.data.exclusions;
        rules.AppearDateRange = rules.AppearDateRange with
        { startDate = NTimeManager.CurrentTime.AddMinutes(cooldownInMinutes).AddSeconds(-1) };
    }

    public void GiveCurrency()
    {
        var isGems = rewardCurrency == CurrencyType.Gems;
        var amount = isGems ? Dice.Int(minGems, maxGems + 1) : Dice.Int(minCoins, maxCoins + 1);
        var reward = isGems ? Reward.Gems(amount) : Reward.Coins(amount);
        reward = reward with { Pieces = Math.Min(amount, MaxPieces) };
        if (particlesTransformSpawn.OrNull() is { } place) Rewards.Give(reward, from: place);
        else Rewards.Give(reward, fromViewport: _overTheVillage);
    }

    /// <summary>
    /// Gives the reward after a complete ad. The player gets it even if the moments of the village were loaded again during the ad.
    /// </summary>
    private void OnAdEnded(bool isCompleted)
    {
        if (!isCompleted)
        {
            if (!Destroyed) EnableCollider(true);
            return;
        }
        GiveCurrency();
        PlayExitAnimation();
    }
}
