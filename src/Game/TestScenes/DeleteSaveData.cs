namespace Fernhallow;

/// <summary>Wipes the whole save and every setting after some presses, and ends the game.</summary>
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
        Preferences.Locked = true; // whoever saves something on the way out does so in vain
        Log.Info("Todos los datos guardados han sido borrados.");
        App.Quit();
    }
}
