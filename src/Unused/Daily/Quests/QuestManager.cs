/*
 * Keeps one all-time total per quest and derives the progress of active quests from it. An active
 * quest remembers the total at its start, and its progress is the difference; milestones remember
 * 0. Updates change the total, save the record and then raise static events for completion or
 * progress. Redeeming is a separate step that only sets a mark on the active quest, or removes it
 * as well. The active lists are replaced by the Generate and Start methods.
 */
namespace Fernhallow;

/// <summary>
/// Counts the player's progress in quests. Repeatable quests count from their start, and milestones from the beginning of the game.
/// </summary>
public sealed class QuestManager : Component
{
    private readonly SavedRecord<TrackedQuestsData> _record = new("55b5d14c-a040-4688-b69f-983cd55e35a8", static () => new());

    public delegate void QuestDelegate(Quest quest);

    /// <summary>
    /// The events are static, so subscribers hear of changes from every manager and stay referenced
    /// until they unsubscribe.
    /// </summary>
    public static event QuestDelegate? OnRepeatableQuestComplete;
    public static event QuestDelegate? OnRepeatableQuestProgressed;
    public static event QuestDelegate? OnMilestoneQuestComplete;
    public static event QuestDelegate? OnMilestoneQuestProgressed;

    /// <summary>Number of completed repeatable quests. If a completed quest gets more progress, it counts again.</summary>
    public static int TotalQuestsFinished
    {
        // The count is a persistent variable of its own, not part of _record, so replacing
        // TrackedQuestsData doesn't change it.
        get => SaveManager.GetPersistentVariable("Quests", "TotalQuestsFinished", 0);
        set => SaveManager.SetPersistentVariable("Quests", "TotalQuestsFinished", value);
    }

    public TrackedQuestsData TrackedQuestsData { get => _record.Value; set => _record.Value = value; }

    public void UpdateQuestProgress(Quest questToUpdate, int progressToAdd)
    {
        // Repeatable quest and milestone share this total, so one call moves both forward. With a
        // start at 40 and a goal of 10, a rise from 47 to 50 completes the repeatable quest.
        GetTrackedQuest(questToUpdate).allTimeProgress += progressToAdd;
        // Saved before the events, so that subscribers act on progress that is already recorded.
        _record.Save();
        var (repeatable, milestone) = (GetRepeatableActiveQuest(questToUpdate), GetMilestoneActiveQuest(questToUpdate));
        if (repeatable != null && IsComplete(repeatable)) Complete(questToUpdate);
        else if (milestone != null && IsComplete(milestone)) OnMilestoneQuestComplete?.Invoke(questToUpdate);
        // A quest that has just been completed also raises the progress event, after the one for
        // completion. Redeemed quests no longer raise it.
        if (repeatable is { isRedeemed: false }) OnRepeatableQuestProgressed?.Invoke(questToUpdate);
        if (milestone is { isRedeemed: false }) OnMilestoneQuestProgressed?.Invoke(questToUpdate);
    }

    /// <summary>Sets the progress of a quest. Milestones raise no event for this.</summary>
    public void OverrideQuestProgress(Quest questToUpdate, int progressToSet)
    {
        // The value is the all-time total, not the progress since the start. For a quest that
        // began at 40, setting 45 gives a progress of 5.
        GetTrackedQuest(questToUpdate).allTimeProgress = progressToSet;
        _record.Save();
        if (GetRepeatableActiveQuest(questToUpdate) is { } active && IsComplete(active)) Complete(questToUpdate);
        else OnRepeatableQuestProgressed?.Invoke(questToUpdate);
    }

    /// <summary>Finds the first quest that can be redeemed, and raises the event for a completed quest.</summary>
    public void CheckActiveQuestsStatus()
    {
        // Raises at most one event per call, and repeatable quests take precedence. Nothing is
        // changed, so the same quest is reported again until it is redeemed.
        var (repeatable, milestones) = (TrackedQuestsData.repeatableQuests, TrackedQuestsData.milestoneQuests);
        if (repeatable.Find(IsRedeemable) is { } finished) OnRepeatableQuestComplete?.Invoke(finished.questId!);
        else if (milestones.Find(IsRedeemable) is { } reached) OnMilestoneQuestComplete?.Invoke(reached.questId!);
    }

    public void GenerateNewRepeatableQuests(int amount, IReadOnlyList<Quest> questsToPreserve,
        IReadOnlyCollection<QuestData>? questsToExclude = null)
    {
        // ToList runs the lookups now, while the old list is still in the record. Evaluated after
        // the next line, they would search the new list, and preserved quests would lose their
        // starting totals.
        var kept = questsToPreserve.Select(quest => GetRepeatableActiveQuest(quest) ?? Begin(quest)).ToList();
        TrackedQuestsData.repeatableQuests = kept;
        // The amount includes the preserved quests: 3 with 1 preserved draws 2 more. If more are
        // preserved than asked for, all of them stay and none is drawn.
        kept.AddRange(QuestDatabase.GetRandomRepeatableQuests(amount - kept.Count, questsToExclude).Select(data => Begin(data.questId)));
        _record.Save();
    }

    /// <summary>
    /// Each quest starts anew from its present total, even if it is active already, so its earlier
    /// progress no longer counts.
    /// </summary>
    public void StartCustomActiveQuests(IReadOnlyList<Quest> questsToStart) =>
        _record.Change(r => r.repeatableQuests = [.. questsToStart.Select(Begin)]);

    /// <param name="overrideGoals">Goals that replace those of the table, in the order of the quests. The list may be shorter than that of
    /// the quests.</param>
    public void GenerateActiveMilestoneQuests(IReadOnlyList<Quest> milestonesToTrack, IReadOnlyList<int>? overrideGoals = null) =>
        _record.Change(r => r.milestoneQuests = [.. milestonesToTrack.Select((quest, i) => GetMilestoneActiveQuest(quest)
            ?? new ActiveQuest(quest, 0, i < overrideGoals?.Count ? overrideGoals[i] : GoalOf(quest)))]);

    public void FinishRepeatableActiveQuest(Quest questToFinish, bool removeFromActiveQuests) =>
        Finish(TrackedQuestsData.repeatableQuests, questToFinish, removeFromActiveQuests);

    public void FinishMilestoneActiveQuest(Quest questToFinish, bool removeFromActiveQuests) =>
        Finish(TrackedQuestsData.milestoneQuests, questToFinish, removeFromActiveQuests);

    public void ClearMilestoneActiveQuest() => _record.Change(static r => r.milestoneQuests.Clear());

    public ActiveQuest? GetRepeatableActiveQuest(Quest quest) => TrackedQuestsData.repeatableQuests.Find(q => q.questId == quest);

    /// <summary>
    /// Returns the record's own list, not a copy. After new quests are generated, a list fetched
    /// earlier is out of date.
    /// </summary>
    public IReadOnlyList<ActiveQuest> GetAllRepeatableActiveQuests() => TrackedQuestsData.repeatableQuests;

    public IReadOnlyList<ActiveQuest> GetMilestoneActiveQuests() => TrackedQuestsData.milestoneQuests;

    /// <summary>The total progress of a quest. It begins at 0.</summary>
    public TrackedQuest GetTrackedQuest(Quest quest)
    {
        if (TrackedQuestsData.allQuests.Find(q => q.questId == quest) is { } known) return known;
        var tracked = new TrackedQuest { questId = quest };
        // Even a mere query can add an entry here. It isn't saved at once, but goes along with the
        // next save of the record.
        TrackedQuestsData.allQuests.Add(tracked);
        return tracked;
    }

    public bool IsRepeatableActiveQuestRedeemable(Quest quest) => GetRepeatableActiveQuest(quest) is { } active && IsRedeemable(active);

    public bool IsMilestoneActiveQuestRedeemable(Quest quest) => GetMilestoneActiveQuest(quest) is { } active && IsRedeemable(active);

    /// <summary>
    /// True for an empty list, as are the three checks below, so callers that need at least one
    /// quest have to check for that themselves.
    /// </summary>
    public bool AreAllRepeatableActiveQuestsCompleted() => TrackedQuestsData.repeatableQuests.TrueForAll(IsComplete);

    public bool AreAllMilestoneActiveQuestsCompleted() => TrackedQuestsData.milestoneQuests.TrueForAll(IsComplete);

    public bool AreAllRepeatableActiveQuestsRedeemed() => TrackedQuestsData.repeatableQuests.TrueForAll(static q => q.isRedeemed);

    public bool AreAllMilestoneActiveQuestsRedeemed() => TrackedQuestsData.milestoneQuests.TrueForAll(static q => q.isRedeemed);

    /// <summary>Progress since the quest was started.</summary>
    internal int ProgressOf(ActiveQuest active) => GetTrackedQuest(active.questId!).allTimeProgress - active.progressOnStart;

    /// <summary>
    /// A quest without a row in the table gets the goal 0, which IsComplete regards as reached from
    /// the start.
    /// </summary>
    private static int GoalOf(Quest quest) => QuestDatabase.GetQuestById(quest)?.goal ?? 0;

    private static void Complete(Quest quest)
    {
        // Counted before the event, so that subscribers read the new number.
        TotalQuestsFinished++;
        OnRepeatableQuestComplete?.Invoke(quest);
    }

    /// <summary>
    /// Lets GenerateActiveMilestoneQuests keep a milestone that is already active, with its goal
    /// and redeemed mark. Override goals therefore only affect milestones that are new to the list.
    /// </summary>
    private ActiveQuest? GetMilestoneActiveQuest(Quest quest) => TrackedQuestsData.milestoneQuests.Find(q => q.questId == quest);

    /// <summary>
    /// Storing the present total makes the quest begin at 0, however much was done before.
    /// </summary>
    private ActiveQuest Begin(Quest quest) => new(quest, GetTrackedQuest(quest).allTimeProgress, GoalOf(quest));

    private bool IsComplete(ActiveQuest active) => ProgressOf(active) >= active.goal;

    private bool IsRedeemable(ActiveQuest active) => !active.isRedeemed && IsComplete(active);

    /// <summary>
    /// Doesn't check the goal, pays no reward and raises no event, so callers first ask whether the
    /// quest is redeemable. A quest that isn't in the list is ignored without saving.
    /// </summary>
    private void Finish(List<ActiveQuest> list, Quest quest, bool remove)
    {
        if (list.Find(q => q.questId == quest) is not { } active) return;
        active.isRedeemed = true;
        if (remove) list.Remove(active);
        _record.Save();
    }
}
