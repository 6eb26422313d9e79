/*
 * Plays one village through several days and checks which greeting appears and that the gift
 * window waits until it has ended. State carries over from step to step: the name Ada and fresh
 * gift data are saved first, and each gift is claimed so that a later date can bring another. The
 * later parts build on the same save with a lost name, a day spent minimized and a morning that
 * begins while the player is away.
 */
namespace Fernhallow.Tests;

public sealed class DailyGreetingTests : VillageGame
{
    private static string GreetingText => Scenes.The<DailyGreeting>()!.Board.textDialogue.Text;

    private static bool IsGiftOpen => Menu.IsWindowShowing(WindowIDs.DAILY_REWARD_WINDOW_ID);

    [Fact]
    public void A_new_day_begins_with_a_greeting_and_the_gift_window_opens_after_it()
    {
        SaveManager.SetPersistentVariable("DailyRewards", "DailyRewardsData", new DailyRewardSaveData());
        AvatarManager.Instance.UpdateName("Ada");
        foreach (var (now, greeting) in new[]
        {
            ("2026-05-02 08:15", "Good morning, Ada!"), ("2026-05-03 08:15", "Good morning, Ada!"),
                ("2026-05-04 13:00", "Good afternoon, Ada!"),
            ("2026-05-05 19:00", "Good evening, Ada!"), ("2026-05-06 23:30", "Good evening, Ada! The lanterns are wide awake."),
            ("2026-05-07 05:30", "Good morning, Ada!"),
        })
        {
            Restart(before: () => Game.Clock.JumpTo(now));
            Game.RunUntil(static () => GreetingText.Length > 0, 5);
            Assert.Equal((greeting, false), (GreetingText, Scenes.The<PassingHint>()!.Board.textDialogue.Text.Length > 0));
            // Checks each frame, so a gift window that opens for a single frame during the
            // greeting also fails.
            while (GreetingText.Length > 0)
            {
                Assert.False(IsGiftOpen);
                Game.Step();
            }
            if (SnuvelDailyRewardManager.Instance.HasClaimedDailyReward) continue; // before six in the morning there is no new gift
            Game.RunUntil(static () => IsGiftOpen, 15);
            SnuvelDailyRewardManager.Instance.ClaimDailyReward("");
        }

        // The player's name for dialogues is lost. Dialogues then use the name from the wardrobe.
        Restart(before: () =>
        {
            SaveManager.SetPersistentVariable("Names", "PlayerName", "");
            Game.Clock.JumpTo("2026-05-07 11:00");
        });
        Assert.Equal("Ada", SpeakerNames.Of("PlayerName"));
        // The greeting of this day was already given at 05:30. The wait ends with whichever comes
        // first, so an empty greeting text afterwards proves that the gift window came without
        // one.
        Game.RunUntil(static () => IsGiftOpen || GreetingText.Length > 0, 15);
        Assert.Equal("", GreetingText);

        Loop.SetFocus(false);
        Minimize(TimeSpan.FromDays(1));
        Loop.SetFocus(true);
        Game.RunUntil(static () => GreetingText == "Good morning, Ada!", 5);
        Game.RunUntil(static () => GreetingText.Length == 0, 5);
        Game.RunUntil(static () => IsGiftOpen, 15);
        SnuvelDailyRewardManager.Instance.ClaimDailyReward("");
        Game.RunUntil(static () => !IsGiftOpen, 10);

        // The new day begins at five, while the player is away for less than an hour. The greeting waits until the player moves the mouse.
        Game.Clock.JumpTo("2026-05-09 04:30");
        Game.HasPlayer = false;
        // The clock reaches 05:15, which is past five but before six, so a greeting is due and a
        // new gift isn't.
        Game.Clock.Advance(TimeSpan.FromMinutes(45));
        Game.Run(5);
        Assert.Equal("", GreetingText);
        Touches.Hover(new Vector2(600, 500));
        Game.RunUntil(static () => GreetingText == "Good morning, Ada!", 5);
    }
}
