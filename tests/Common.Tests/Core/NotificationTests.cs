/*
 * Checks which notifications NotificationManager plans, by reading the list of its service, a
 * NotificationPlan. The constructor registers the content and sets an age before it spawns the
 * manager and steps the game, so each test begins in a state in which planning works. Tests then
 * create notifications, change a preference or use the switch.
 */
namespace Fernhallow.Tests;

public sealed class NotificationTests : IDisposable
{
    private readonly HeadlessGame _game = new();
    private readonly NotificationManager _manager = new();

    public NotificationTests()
    {
        GameSetup.RegisterContent();
        // An age of 99 still allows notifications, whereas the 100 and 999 below do not.
        Preferences.Set("PlayerAge", 99);
        _game.Spawn(new SceneObject("Services") { Components = { new Zelt { notificationManager = _manager }, _manager } });
        _game.Step();
    }

    private static NotificationPlan Plan => (NotificationPlan)NotificationManager.Service;

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Only_the_daily_notification_repeats_and_all_others_are_shown_once()
    {
        var now = Time.Device.GetLocalNow().DateTime;
        // A number means seconds from now and a daily repetition; the empty text is replaced by a
        // default one.
        _manager.CreateNotification(30, "", "Fernhallow");
        _manager.CreateNotification(now, "Your carrots are ripe", "Fernhallow", "harvest");
        // A single tick in the past is enough for a notification to be left out, while the one due
        // exactly now is kept.
        _manager.CreateNotification(now.AddTicks(-1), "Too late", "Fernhallow");
        Assert.Equal(
            [("ti tiri tiri ti ri... umh!", now.AddSeconds(30), TimeSpan.FromDays(1), "daily_notify"),
                ("Your carrots are ripe", now, null, "harvest")],
            Plan.Planned.Select(static p => (p.Notification.Text, p.Notification.FireTime, p.Notification.RepeatInterval, p.ChannelId)));
        _manager.CancelNotifications();
        Assert.Empty(Plan.Planned);
    }

    [Fact]
    public void The_daily_notification_is_shown_once_after_the_computer_slept_for_days()
    {
        var now = Time.Device.GetLocalNow().DateTime;
        _manager.CreateNotification(30, "Good morning", "Fernhallow");
        // Four showings fall due meanwhile, after 0, 1, 2 and 3 days and 30 seconds each. One is
        // shown, and the next is planned for day 4.
        _game.Minimize(TimeSpan.FromDays(3.5));
        Assert.Single(_game.Lines, static l => l.Text.Contains("Good morning", StringComparison.Ordinal));
        Assert.Equal(now.AddDays(4).AddSeconds(30), Plan.Planned.Single().Notification.FireTime);
    }

    [Theory]
    [InlineData("PlayerAge", 999)]
    [InlineData("PlayerAge", 100)]
    [InlineData("NOTIFLOCK", 1)]
    [InlineData("NotifcationsRegistered", 0)]
    public void No_notification_is_planned_while_reminders_are_off_or_the_age_is_unknown(string key, int value)
    {
        // Each case changes one preference, which alone must prevent the planning.
        Preferences.Set(key, value);
        _manager.CreateNotification(30, "Hello", "Fernhallow");
        Assert.Empty(Plan.Planned);
    }

    [Fact]
    public void The_notification_switch_shows_and_saves_the_players_choice()
    {
        _manager.UnRegisterFromNotifications();
        var (toggle, on, off) = (new Toggle { Value = true }, new SceneObject("On"), new SceneObject("Off"));
        // The toggle was created as on although the saved choice is off, so it has to be corrected
        // when it enters the scene.
        _game.Spawn(new SceneObject("Switch") { Components = { toggle, new ToggleNotifications { statusOn = on, statusOff = off } } });
        Assert.Equal((false, false, true), (toggle.Value, on.Active, off.Active));
        // Setting the value is enough: it saves the choice and swaps the two status objects.
        toggle.Value = true;
        Assert.Equal((true, true, false), (NotificationManager.AreEnabled, on.Active, off.Active));
    }
}
