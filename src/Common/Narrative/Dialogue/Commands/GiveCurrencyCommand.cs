namespace Fernhallow;

/// <summary>Gives the player coins or gems, which fly to their counter.</summary>
public sealed class GiveCurrencyCommand : Command
{
    /// <summary>Where the coins appear: just above the text. Both coordinates are fractions of the screen's size.</summary>
    private static readonly Vector2 _spawnPoint = new(0.5f, 0.25f);

    [Holds("int 1..999")]
    public int Amount { get; set; }
    public CurrencyType CurrencyType { get; set; } = CurrencyType.Coins;

    /// <summary>Whether the dialogue continues only after the last coin has reached the counter.</summary>
    public bool WaitUntilFinished { get; set; } = true;

    // The coins take time to fly. The result is still false, because a promised reward must be paid even if the flowchart was destroyed.
    public override bool Waits => false;

    public override string Summary => $"{Amount} {CurrencyType}";

    public override Color ButtonColor => Color.Hex("#F2D1B0");

    public override void OnEnter()
    {
        var onward = Continuation();
        var flies = Amount > 0 && CurrencyType is CurrencyType.Coins or CurrencyType.Gems && Give(onward);
        if (!WaitUntilFinished || !flies) Continue();
    }

    private bool Give(Action landed)
    {
        var reward = CurrencyType == CurrencyType.Gems ? Reward.Gems(Amount) : Reward.Coins(Amount);
        var (pieces, arrived) = (Math.Min(Amount, ParticlesUIManager.MAX_SPAWNABLE_PARTICLES), 0);
        return Rewards.Give(reward.WhenLanded(() =>
        {
            if (++arrived == pieces) landed();
        }), fromViewport: _spawnPoint);
    }
}
