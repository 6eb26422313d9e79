/*
 * Builds a test scene around a QuestManager. Register makes the quest table and the scene known,
 * and Board prepares active quests and lays out the window. The buttons call the manager and then
 * Show, which rebuilds the rows from the manager's state, so the rows themselves keep no progress.
 */
namespace Fernhallow;

/// <summary>
/// Developers' scene for quests, with buttons that add progress, redeem a quest, and replace the quests with random ones.
/// </summary>
public static class QuestGallery
{
    public const string Name = "Quests";

    private const int Drawn = 3;

    public static void Register()
    {
        QuestData.Register();
        Scenes.Register(Name, Gallery.Meadow, Board);
    }

    private static SceneObject Board()
    {
        var quests = new QuestManager();
        // Quests from an earlier visit are kept with their progress. New ones are drawn only if
        // there are none.
        if (quests.GetAllRepeatableActiveQuests().Count == 0) quests.GenerateNewRepeatableQuests(Drawn, []);
        quests.GenerateActiveMilestoneQuests([VillageQuest.BuildHouses, VillageQuest.EarnCoins]);
        var rows = Ui.Column(RectLayout.Fill(40, 80, 40, 130), 12);
        var total = Ui.Text("", RectLayout.At(0, 0, 420, 60, 60, 46), 26, FontWeight.ExtraBold, TextAlign.Left);
        var board = new QuestBoard { Quests = quests, Rows = rows, Total = total.Label() };
        // The manager and the board are attached to the canvas as components. The first rows
        // appear when the board's OnStarted runs.
        return Ui.Canvas(Name, 0, Ui.Window("Quests", 1300, 900, null, rows, total,
            Ui.TextButton("New quests", board.Draw, RectLayout.At(1, 0, 300, 92, -60, 34)))).With(quests, board);
    }

    private sealed class QuestBoard : Component
    {
        internal required QuestManager Quests { get; init; }
        internal required SceneObject Rows { get; init; }
        internal required Label Total { get; init; }

        internal void Draw()
        {
            Quests.GenerateNewRepeatableQuests(Drawn, []);
            Show();
        }

        protected override void OnStarted() => Show();

        private void Show()
        {
            // Walks over a copy, so that the loop still works if Destroy takes the row out of
            // Children.
            foreach (var row in Rows.Children.ToArray()) row.Destroy();
            Rows.Children.Add(Quests.GetAllRepeatableActiveQuests().Select(q => Row(q, Quests.FinishRepeatableActiveQuest)));
            Rows.Children.Add(Quests.GetMilestoneActiveQuests().Select(q => Row(q, Quests.FinishMilestoneActiveQuest)));
            Total.Text = $"Finished: {Numbers.Format(QuestManager.TotalQuestsFinished)}";
        }

        private SceneObject Row(ActiveQuest active, Action<Quest, bool> finish)
        {
            // Each active quest needs a row in the quest table, because its title and description
            // come from there.
            var (quest, data) = (active.questId!, QuestDatabase.GetQuestById(active.questId!)!);
            // Progress can exceed the goal, so it is limited for display: 12 of 10 is shown as
            // 10/10 with a full bar. The goal has to be positive, since it is the upper limit here
            // and the divisor below.
            var progress = Math.Clamp(Quests.ProgressOf(active), 0, active.goal);
            var bar = Ui.Progress((float)progress / active.goal, RectLayout.At(0, 0, 520, 36, 24, 14));
            bar.Children.Add(Ui.Heading($"{Numbers.Format(progress)}/{Numbers.Format(active.goal)}", RectLayout.Fill(bottom: 2), 22));
            // One click adds about a third of the goal: 3 for a goal of 10. For a goal of 2 the
            // division gives 0, which is raised to 1 so that the button still has an effect.
            var more = Ui.TextButton("Do some", () => Do(quest, Math.Max(1, active.goal / 3)), RectLayout.At(1, 0.5f, 230, 84, -250, 0),
                ButtonStyle.Secondary);
            var take = Ui.TextButton(active.isRedeemed ? "Redeemed" : "Redeem", () => Redeem(quest, finish),
                RectLayout.At(1, 0.5f, 220, 84, -16, 0));
            // This is the check that keeps unfinished quests from being redeemed, as the manager's
            // Finish methods don't look at the goal.
            take.Button().Interactable = progress >= active.goal && !active.isRedeemed;
            return Ui.Inset(RectLayout.Center(1180, 116),
                Ui.Text($"{data.title}: {data.description}", RectLayout.At(0, 1, 660, 44, 24, -12), 26, FontWeight.ExtraBold,
                    TextAlign.Left),
                bar, more, take);
        }

        private void Do(Quest quest, int amount)
        {
            Quests.UpdateQuestProgress(quest, amount);
            Show();
        }

        private void Redeem(Quest quest, Action<Quest, bool> finish)
        {
            // Passing false keeps the quest in the active list, so its row stays and reads
            // "Redeemed".
            finish(quest, false);
            Show();
        }
    }
}
