namespace Fernhallow;

/// <summary>Kind of a quest. Repeatable quests count from their start, and milestones from the beginning of the game.</summary>
public sealed class QuestType : Enumeration
{
    public static readonly QuestType Repeatable = new(0, nameof(Repeatable));
    public static readonly QuestType Milestone = new(1, nameof(Milestone));
    public static readonly QuestType Tutorial = new(2, nameof(Tutorial));

    private QuestType(int id, string name) : base(id, name) { }

    public override Type Type => typeof(QuestType);
}

/// <summary>Kinds of rewards for a quest.</summary>
public enum QuestReward
{
    SoftCurrency,
    HardCurrency,
    Other,
}
