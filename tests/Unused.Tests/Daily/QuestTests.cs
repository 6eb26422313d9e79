/*
 * Checks how QuestManager counts progress, announces it and keeps it over a restart. CreateManager
 * spawns a manager and subscribes to its static events, which write short texts into a shared
 * list. TakeEvents returns these texts and empties the list, so each assertion covers only what
 * happened since the last one.
 */
namespace Fernhallow.Tests;

public sealed class QuestTests : IDisposable
{
    private readonly HeadlessGame _game = new();
    private readonly List<string> _events = [];
    private QuestManager _quests = null!; // set by CreateManager()

    public QuestTests()
    {
        GameSetup.RegisterContent();
        QuestGallery.Register();
        CreateManager();
    }

    public void Dispose() => _game.Dispose();

    private void CreateManager()
    {
        // The constructor calls this first, and the test calls it again after a restart, since the
        // new game needs a manager and subscriptions of its own.
        _quests = new QuestManager();
        _game.Spawn(new SceneObject("Quests") { Components = { _quests } });
        QuestManager.OnRepeatableQuestComplete += q => _events.Add("done " + q.Name);
        QuestManager.OnRepeatableQuestProgressed += q => _events.Add("on " + q.Name);
        QuestManager.OnMilestoneQuestComplete += q => _events.Add("reached " + q.Name);
    }

    private string TakeEvents()
    {
        var events = string.Join(", ", _events);
        _events.Clear();
        return events;
    }

    [Fact]
    public void Repeatable_quests_count_progress_from_their_start_and_milestones_count_all_progress()
    {
        _quests.UpdateQuestProgress(VillageQuest.SellWood, 8);
        _quests.StartCustomActiveQuests([VillageQuest.SellWood]);
        _quests.GenerateActiveMilestoneQuests([VillageQuest.BuildHouses, VillageQuest.SellWood], [3]);
        _quests.UpdateQuestProgress(VillageQuest.SellWood, 2);
        // The milestone counts 8 + 2 = 10, including the progress from before the quest began,
        // while the repeatable quest has only 2 and isn't done.
        Assert.Equal("reached SellWood, on SellWood", TakeEvents());
        _quests.UpdateQuestProgress(VillageQuest.SellWood, 8);
        Assert.Equal("done SellWood, on SellWood", TakeEvents());
        _quests.UpdateQuestProgress(VillageQuest.BuildHouses, 3);
        // BuildHouses is no active repeatable quest here, so there is no "on" event for it.
        Assert.Equal("reached BuildHouses", TakeEvents());
        Assert.True(_quests.IsRepeatableActiveQuestRedeemable(VillageQuest.SellWood));

        _game.Restart();
        CreateManager();
        // The saved total is 8 + 2 + 8 = 18.
        Assert.Equal((1, 18), (QuestManager.TotalQuestsFinished, _quests.GetTrackedQuest(VillageQuest.SellWood).allTimeProgress));
        // The redeemed quest stays in the list, so the next check can tell "redeemed" from
        // "removed".
        _quests.FinishRepeatableActiveQuest(VillageQuest.SellWood, removeFromActiveQuests: false);
        Assert.Equal((false, true),
            (_quests.IsRepeatableActiveQuestRedeemable(VillageQuest.SellWood), _quests.AreAllRepeatableActiveQuestsRedeemed()));
        _quests.CheckActiveQuestsStatus();
        Assert.Equal("reached BuildHouses", TakeEvents());
        _quests.OverrideQuestProgress(VillageQuest.SellWood, 1);
        Assert.Equal("on SellWood", TakeEvents());
    }

    [Fact]
    public void New_quests_are_added_to_the_remaining_ones_without_duplicates()
    {
        _quests.StartCustomActiveQuests([VillageQuest.LetRest]);
        var kept = _quests.GetRepeatableActiveQuest(VillageQuest.LetRest);
        // 99 is more than there are quests, so all repeatable ones must come. LetRest is offered
        // again although it is already active.
        _quests.GenerateNewRepeatableQuests(99, [VillageQuest.LetRest], [QuestDatabase.GetQuestById(VillageQuest.LetRest)!]);
        var active = _quests.GetAllRepeatableActiveQuests();
        Assert.Same(kept, active[0]);
        var all = QuestDatabase.AllQuests.Where(static q => q.type == QuestType.Repeatable).Select(static q => q.questId).ToHashSet();
        Assert.Equal(all, active.Select(static q => q.questId!).ToHashSet());
        // The sets alone would hide a duplicate; the equal count rules it out.
        Assert.Equal(all.Count, active.Count);
        Assert.False(_quests.AreAllRepeatableActiveQuestsCompleted());
    }
}
