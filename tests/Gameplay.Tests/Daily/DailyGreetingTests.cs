namespace Fernhallow.Tests;

public sealed class DailyGreetingTests : VillageGame
{
    private static string Said => Scenes.The<DailyGreeting>()!.Board.textDialogue.Text;

    private static bool IsGiftOpen => Menu.IsWindowShowing(WindowIDs.DAILY_REWARD_WINDOW_ID);

    [Fact]
    public void Every_new_day_begins_with_a_greeting_and_everything_else_comes_after_it()
    {
        SaveManager.SetPersistentVariable("DailyRewards", "DailyRewardsData", new DailyRewardSaveData());
        AvatarManager.Instance.UpdateName("Ada");
        foreach (var (now, words) in new[]
        {
            ("2026-05-02 08:15", "Good morning, Ada!"), ("2026-05-03 08:15", "Good morning, Ada!"),
                ("2026-05-04 13:00", "Good afternoon, Ada!"),
            ("2026-05-05 19:00", "Good evening, Ada!"), ("2026-05-06 23:30", "Good evening, Ada! The lanterns are wide awake."),
            ("2026-05-07 05:30", "Good morning, Ada!"),
        })
        {
            Restart(before: () => Game.Clock.JumpTo(now));
            Game.RunUntil(static () => Said.Length > 0, 5);
            Assert.Equal((words, false), (Said, Scenes.The<PassingHint>()!.Board.textDialogue.Text.Length > 0));
            while (Said.Length > 0)
            {
                Assert.False(IsGiftOpen);
                Game.Step();
            }
            if (SnuvelDailyRewardManager.Instance.HasClaimedDailyReward) continue; // before six it is being wrapped
            Game.RunUntil(static () => IsGiftOpen, 15);
            SnuvelDailyRewardManager.Instance.ClaimDailyReward("");
        }

        // How dialogues call the player was lost: the wardrobe still knows it.
        Restart(before: () =>
        {
            SaveManager.SetPersistentVariable("Names", "PlayerName", "");
            Game.Clock.JumpTo("2026-05-07 11:00");
        });
        Assert.Equal("Ada", SpeakerNames.Of("PlayerName"));
        Game.RunUntil(static () => IsGiftOpen || Said.Length > 0, 15);
        Assert.Equal("", Said);

        Loop.SetFocus(false);
        Game.Minimize(TimeSpan.FromDays(1));
        Loop.SetFocus(true);
        Game.Press(Key.Escape);
        Game.RunUntil(static () => Said == "Good morning, Ada!", 5);
        Game.RunUntil(static () => Said.Length == 0, 5);

        // It lay in front all night, and nobody was there at five.
        Game.Clock.Advance(TimeSpan.FromDays(1));
        Game.Run(5);
        Assert.Equal("", Said);
        Touches.Hover(new Vector2(600, 500));
        Game.RunUntil(static () => Said == "Good morning, Ada!", 5);
    }
}
