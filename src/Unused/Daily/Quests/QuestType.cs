namespace Fernhallow;

/// <summary>How a quest counts: from when it was begun, or from the very beginning.</summary>
public sealed class QuestType : Enumeration
{
    public static readonly QuestType Repeatable = new(0, nameof(Repeatable));
    public static readonly QuestType Milestone = new(1, nameof(Milestone));
    public static readonly QuestType Tutorial = new(2, nameof(Tutorial));

    private QuestType(int id, string name) : base(id, name) { }

    public override Type Type => typeof(QuestType);
}

/// <summary>What the game may give for a quest.</summary>
public enum QuestReward
{
    SoftCurrency,
    HardCurrency,
    Other,
}
