namespace Fernhallow.Wardrobe;

/// <summary>Makes known what the wardrobe brings to the village.</summary>
public static class WardrobeSetup
{
    public static void Register() =>
        MainMenu.Entries.Add(new MenuEntry(10, "icon-clothes", Ui.Key("Menu_Clothes"), WindowIDs.CHAR_CUSTOMIZATION_WINDOW_ID));
}
