namespace Fernhallow;

/// <summary>A moment that pays for watching a film, and then stays away for a while.</summary>
public sealed class AdCurrencyInteractionController : SnuvelInteractionController
{
    /// <summary>Minutes.</summary>
    internal const int DefaultCooldownMinutes = 60;

    private const int MaxPieces = 10;

    private static readonly Vector2 _overTheVillage = new(0.5f, 0.35f);

    public string adIdentifier { get; init; } = "";
    public int cooldownInMinutes { get; init; } = DefaultCooldownMinutes;
    public int minCoins { get; init; } = 100;
    public int maxCoins { get; init; } = 120;
    public int minGems { get; init; } = 5;
    public int maxGems { get; init; } = 7;

    /// <summary>From 0 to 1: how likely it pays gems.</summary>
    public float gemProbability { get; init; }

    /// <summary>Tells what the film is for before it begins.</summary>
    public bool asksFirst { get; init; }

    /// <summary>Where the reward flies from; its own place unless given.</summary>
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
        var promise = rewardCurrency == CurrencyType.Gems ? Localization.GetFormat("Balloon_Gems", Numbers.Format(minGems))
            : Localization.GetFormat("Balloon_Coins", Numbers.Format(minCoins));
        RestAdButton.Ask(Ui.Key("Balloon_Title"), promise, PlayRewardedAd);
    }

    public void PlayRewardedAd()
    {
        if (!Destroyed) EnableCollider(false); // a second tap would ask for a second film
        Zelt.Ads?.ShowVideoAd((_, isCompleted) => OnAdEnded(isCompleted), adIdentifier);
    }

    public override void PlayExitAnimation()
    {
        if (!Destroyed) base.PlayExitAnimation();
        SetAppearDate();
    }

    /// <summary>From when it may come again.</summary>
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

    /// <summary>The village may have drawn its moments anew during the film: who has watched it is paid all the same.</summary>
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
