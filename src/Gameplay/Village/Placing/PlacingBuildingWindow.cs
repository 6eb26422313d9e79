namespace Fernhallow;

/// <summary>Builds the window that confirms or cancels the placing of a building, see <see cref="PlacingBuildingUI"/>.</summary>
internal static class PlacingBuildingWindow
{
    /// <summary>Returns the place of the hint's board at the top of the screen. The board may cover the countdowns of buildings.</summary>
    /// <param name="textWidth">Width of the text in pixels.</param>
    internal static RectLayout BoardFor(float textWidth) => RectLayout.At(0.5f, 1, MathF.Min(560, textWidth + 84), 104, -20, -20);

    internal static SceneObject Compose()
    {
        var confirm = Ui.IconButton("icon-confirm", null, RectLayout.Center(98, 98, 62, 0)).Named("Confirm");
        var cancel = Ui.IconButton("icon-cancel", null, RectLayout.Center(98, 98, -62, 0));
        var hand = PointingHand.At(RectLayout.Center(84, 84, 108, -46));
        var hint = Ui.Text(Ui.Key("Placing_Hint"), RectLayout.Fill(40, 18, 40, 21), 28, FontWeight.ExtraBold);
        var board = Ui.Panel(BoardFor(float.MaxValue), hint);
        var controls = Ui.Container("Controls", RectLayout.Center(300, 120), cancel, confirm, hand);
        var window = new PlacingBuildingUI
        {
            ID = WindowIDs.PLACING_BUILDING_WINDOW_ID,
            _confirmButton = confirm.Button(),
            _cancelButton = cancel.Button(),
            handTutorial = hand,
            Hint = hint.Get<LocalizedTextBase>()!,
            Board = board,
            TargetRectTransform = controls.Transform,
        };
        return Ui.Canvas(window.ID, 50, controls, board).With(window);
    }
}
