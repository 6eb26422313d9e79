/*
 * Checks which reminders are planned while the game is minimised, and that the plan is empty once
 * the player is back. The constructor puts a notification manager into the scene, and both tests
 * read its plan through NotificationManager.Service. Game.Minimize runs its callback while the
 * game is away, so the plan has to be checked inside that callback.
 */
namespace Fernhallow.Tests;

public sealed class ReminderTests : VillageGame
{
    private static NotificationPlan Plan => (NotificationPlan)NotificationManager.Service;

    private static string Planned =>
        string.Join(' ', Plan.Planned.OrderBy(static p => p.Notification.FireTime).Select(static p => p.ChannelId));

    public ReminderTests()
    {
        Preferences.Set("PlayerAge", 30);
        var manager = new NotificationManager();
        Game.Spawn(new SceneObject("Services") { Components = { new Zelt { notificationManager = manager }, manager } });
        Game.Run(0.1f);
    }

    [Fact]
    public void Reminders_are_planned_while_the_game_is_minimised_and_cancelled_afterwards()
    {
        Scenes.Find<VadoTreeBuilding>()!.OnSelected();
        Game.Run(4);
        PlaceBuilding("carrots.specialbuilding");
        Game.Run(2);
        Building("carrots.specialbuilding").OnSelected();
        Game.Run(3);
        var minimisedAt = Time.Device.GetLocalNow().DateTime;
        Game.Minimize(TimeSpan.FromHours(1), () =>
        {
            // Intersect keeps the order of Planned, which is sorted by time, so this checks the
            // order of the three channels and ignores other ones.
            Assert.Equal(["jar", "gift", "village"], Planned.Split(' ').Intersect(["jar", "gift", "village"]));
            Assert.Equal(minimisedAt.AddHours(5), Plan.Planned.Single(static p => p.ChannelId == "jar").Notification.FireTime);
        });
        Assert.Empty(Plan.Planned);
        string[] titles = [Localization.Get("Remind_VadoTree"), Localization.Get("Remind_CarrotFarm")];
        Assert.All(titles, title => Assert.Single(Game.Lines, l => l.Text.StartsWith(title + ": ", StringComparison.Ordinal)));
    }

    [Fact]
    public void No_reminders_are_planned_when_they_are_off_or_during_the_main_tutorial()
    {
        Preferences.Set("NotifcationsRegistered", 0);
        Game.Minimize(TimeSpan.FromSeconds(1), static () => Assert.Empty(Plan.Planned));
        // Reminders are on again here, so the unfinished tutorial alone must keep the plan empty.
        Preferences.Set("NotifcationsRegistered", 1);
        SaveManager.SetPersistentVariable("Tutorial", "hasFinishedTutorial", false);
        Game.Minimize(TimeSpan.FromSeconds(1), static () => Assert.Empty(Plan.Planned));
    }
}
