namespace Fernhallow.Tests;

public sealed class QuestTests : IDisposable
{
    private readonly HeadlessGame _game = new();
    private readonly List<string> _heard = [];
    private QuestManager _quests = null!; // Begin sets it

    public QuestTests()
    {
        GameSetup.RegisterContent();
        QuestGallery.Register();
        Begin();
    }

    public void Dispose() => _game.Dispose();

    private void Begin()
    {
        _quests = new QuestManager();
        _game.Spawn(new SceneObject("Quests") { Components = { _quests } });
        QuestManager.OnRepeatableQuestComplete += q => _heard.Add("done " + q.Name);
        QuestManager.OnRepeatableQuestProgressed += q => _heard.Add("on " + q.Name);
        QuestManager.OnMilestoneQuestComplete += q => _heard.Add("reached " + q.Name);
    }

    private string Heard()
    {
        var heard = string.Join(", ", _heard);
        _heard.Clear();
        return heard;
    }

    [Fact]
    public void Milestones_count_from_the_beginning_and_repeatable_quests_from_when_they_are_taken_up()
    {
        _quests.UpdateQuestProgress(VillageQuest.SellWood, 8);
        _quests.StartCustomActiveQuests([VillageQuest.SellWood]);
        _quests.GenerateActiveMilestoneQuests([VillageQuest.BuildHouses, VillageQuest.SellWood], [3]);
        _quests.UpdateQuestProgress(VillageQuest.SellWood, 2);
        Assert.Equal("reached SellWood, on SellWood", Heard());
        _quests.UpdateQuestProgress(VillageQuest.SellWood, 8);
        Assert.Equal("done SellWood, on SellWood", Heard());
        _quests.UpdateQuestProgress(VillageQuest.BuildHouses, 3);
        Assert.Equal("reached BuildHouses", Heard());
        Assert.True(_quests.IsRepeatableActiveQuestRedeemable(VillageQuest.SellWood));

        _game.Restart();
        Begin();
        Assert.Equal((1, 18), (QuestManager.TotalQuestsFinished, _quests.GetTrackedQuest(VillageQuest.SellWood).allTimeProgress));
        _quests.FinishRepeatableActiveQuest(VillageQuest.SellWood, removeFromActiveQuests: false);
        Assert.Equal((false, true),
            (_quests.IsRepeatableActiveQuestRedeemable(VillageQuest.SellWood), _quests.AreAllRepeatableActiveQuestsRedeemed()));
        _quests.CheckActiveQuestsStatus();
        Assert.Equal("reached BuildHouses", Heard());
        _quests.OverrideQuestProgress(VillageQuest.SellWood, 1);
        Assert.Equal("on SellWood", Heard());
    }

    [Fact]
    public void New_quests_are_drawn_once_each_beside_those_that_stay()
    {
        _quests.StartCustomActiveQuests([VillageQuest.LetRest]);
        var kept = _quests.GetRepeatableActiveQuest(VillageQuest.LetRest);
        _quests.GenerateNewRepeatableQuests(99, [VillageQuest.LetRest], [QuestDatabase.GetQuestById(VillageQuest.LetRest)!]);
        var active = _quests.GetAllRepeatableActiveQuests();
        Assert.Same(kept, active[0]);
        var all = QuestDatabase.AllQuests.Where(static q => q.type == QuestType.Repeatable).Select(static q => q.questId).ToHashSet();
        Assert.Equal(all, active.Select(static q => q.questId!).ToHashSet());
        Assert.Equal(all.Count, active.Count);
        Assert.False(_quests.AreAllRepeatableActiveQuestsCompleted());
    }
}
