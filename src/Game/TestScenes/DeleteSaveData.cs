namespace Fernhallow;

/// <summary>Test page with a button that deletes the whole save and all settings after a few taps, and then ends the game.</summary>
public sealed class DeleteSaveData : Component
{
    private int _CurrentClicks;

    public int _ClicksToDelete { get; init; } = 5;

    internal static SceneObject Compose()
    {
        var wipe = new DeleteSaveData();
        return Ui.Container(nameof(DeleteSaveData), RectLayout.Fill(),
            DevUi.OperationButtons(RectLayout.Fill(), ("Delete everything", wipe.OnButtonClick))).With(wipe);
    }

    public void OnButtonClick()
    {
        if (++_CurrentClicks != _ClicksToDelete) return;
        Log.Info("Se ha alcanzado el número de clics requerido. Borrando datos guardados...");
        Preferences.DeleteAll();
        Preferences.Locked = true; // the game can't save anything more while it ends
        Log.Info("Todos los datos guardados han sido borrados.");
        App.Quit();
    }
}
