namespace Fernhallow;

/// <summary>
/// Base class for a daily task that counts an event in the village while the player is there. Its amounts come from the table of daily
/// tasks.
/// </summary>
public abstract class CountingDailyTask : DailyTaskItemData
{
    private bool _isListening;

    private DailyTasksBalance Balance =>
        BalanceManager.Instance.GetDailyTaskBalance(ID) ?? throw new InvalidDataException($"The daily task \"{ID}\" has no balance.");

    public override void SetInProgress()
    {
        base.SetInProgress();
        if (_isListening) return; // the task is already counting if it was also selected on an earlier day
        Subscribe(Count);
        _isListening = true;
    }

    public override void SetCompleted()
    {
        base.SetCompleted();
        if (_isListening) Unsubscribe(Count);
        _isListening = false;
    }

    public override int CalculateRequiredAmount(int balanceIndex)
    {
        var (least, most) = Balance.GetRequiredAmountRange(balanceIndex);
        return Dice.Int(least, most);
    }

    public override TaskReward CalculateReward(int balanceIndex)
    {
        var ((least, most), kind) = (Balance.GetRewardRange(balanceIndex), Balance.GetRewardType(balanceIndex));
        if (!Enum.TryParse<TaskRewardType>(kind, out var type))
            throw new InvalidDataException($"The daily task \"{ID}\" has the unknown reward type \"{kind}\".");
        return new TaskReward(type, Dice.Int(least, most));
    }

    protected abstract void Subscribe(Action count);

    protected abstract void Unsubscribe(Action count);

    private void Count()
    {
        if (!PlayerPresence.IsAway) AddProgress(1);
    }
}
