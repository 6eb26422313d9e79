/*
 * Adds the day and night controller to the game's managers, as a function that loads its data only
 * when it is run, and two entries to the main menu.
 */
namespace Fernhallow.Daily;

/// <summary>Makes known what each day brings to the village.</summary>
public static class DailySetup
{
    public static void Register()
    {
        MainGame.Managers.Add(static () => new DayNightController { dayNightData = Resources.Load<DayNightData>(DayNightData.Path)! });
        MainMenu.Entries.Add(new MenuEntry(30, "icon-constellations", Ui.Key("Menu_Stars"), WindowIDs.CONSTELLATIONS_WINDOW_ID));
        MainMenu.Entries.Add(new MenuEntry(40, "icon-quiz", Ui.Key("Menu_Quiz"), WindowIDs.CONSTELLATIONS_QUIZ_WINDOW_ID));
    }
}
