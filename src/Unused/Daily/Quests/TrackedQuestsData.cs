namespace Fernhallow;

/// <summary>Saved state of a quest that the player has started.</summary>
public sealed class ActiveQuest
{
    public Quest? questId;
    public int progressOnStart;
    public bool isRedeemed;
    public int goal;

    public ActiveQuest() { }

    public ActiveQuest(Quest questId, int currentProgress, int goal) =>
        (this.questId, progressOnStart, this.goal) = (questId, currentProgress, goal);
}

/// <summary>Saved total progress of a quest.</summary>
public sealed class TrackedQuest
{
    public Quest? questId;
    public int allTimeProgress;
}

/// <summary>Saved state of all quests.</summary>
public sealed class TrackedQuestsData
{
    public List<ActiveQuest> repeatableQuests = [];
    public List<ActiveQuest> milestoneQuests = [];
    public List<TrackedQuest> allQuests = [];
}
