/*
 * Builds the recorder window in Compose and connects its buttons in OnCreated. Record and Stop
 * only give orders to WriteReplayInputs; OnFrame then notices the changed state of the recorder
 * and switches the buttons. Upload and Play again get the recorded text through UseMacro, while a
 * download goes through ReplaySystemCheats. A replay raises OnReading, wherever it was started,
 * and this makes the window transparent until the replay ends.
 */
using System.Globalization;

namespace Fernhallow;

/// <summary>
/// The window of the macro recorder, for recording, playing, uploading and downloading macros. It is hidden while a macro is played.
/// </summary>
public sealed class RecordInputsView : Component
{
    private const float Width = 500;

    /// <summary>
    /// State that the buttons show at the moment. It can lag behind the recorder's IsBusy until the
    /// next OnFrame, and must begin as false because Compose hides the Stop button.
    /// </summary>
    private bool isRecording;

    public required Label timer { get; init; }
    public required SceneObject recButton { get; init; }
    public required SceneObject stopRectButton { get; init; }
    public required SceneObject saveReplay { get; init; }
    public required SceneObject menuMacros { get; init; }
    /// <summary>
    /// Group on the window itself, so its opacity also covers the form for saving, which is a child
    /// of the window.
    /// </summary>
    public required Group recUI { get; init; }
    public required InputField userName { get; init; }
    public required InputField descriptionFile { get; init; }
    public required InputField macroId { get; init; }
    public required Button uploadMacroButton { get; init; }
    public required Button cancelMacroButton { get; init; }
    public required Button downloadMacroButton { get; init; }
    public required Button PlayAgainButton { get; init; }

    internal static SceneObject Compose()
    {
        var time = DevUi.Text("0:00", RectLayout.At(1, 1, 110, 40, -16, -70), 30, DevUi.DisabledTint, FontWeight.Bold);
        time.Label().Align = TextAlign.Right;
        // Both buttons take the same place in row 1, so only one of them may be active at a time.
        var (record, stop) = (DevUi.Button("Record", null, Line(1, 140)), DevUi.Button("Stop", null, Line(1, 140), isMain: true).Hidden());
        record.Label().Tint = Color.Hex("#B3261E");
        var number = DevUi.Field("Number", "", null, Line(2, 200), TextInputKind.Whole);
        var fetch = DevUi.Button("Download and play", null, Line(2, 256, 212));
        var (name, about) = (DevUi.Field("Your name", "", null, Line(0, 468)), DevUi.Field("What it does", "", null, Line(1, 468)));
        var (send, again) = (DevUi.Button("Upload", null, Line(2, 140), isMain: true), DevUi.Button("Play again", null, Line(2, 160, 152)));
        var cancel = DevUi.Button("Close", null, Line(2, 140, 328));
        // The form hangs 8 units below the window: with three rows, Height gives 3 * 54 + 20 =
        // 182, hence the offset of -190.
        var save = Paper("Save", 3, name, about, send, again, cancel)
            .At(RectLayout.Row(0, Height(3), -Height(3) - 8)).With(new ReplayFileControllerView()).Hidden();
        var (menu, whole) = (Ui.Container("Menu", RectLayout.Fill(), number, fetch), new Group());
        var view = new RecordInputsView
        {
            timer = time.Label(), recButton = record, stopRectButton = stop, saveReplay = save, menuMacros = menu, recUI = whole,
            userName = name.Get<InputField>()!, descriptionFile = about.Get<InputField>()!, macroId = number.Get<InputField>()!,
            uploadMacroButton = send.Button(), cancelMacroButton = cancel.Button(), downloadMacroButton = fetch.Button(),
            PlayAgainButton = again.Button(),
        };
        return Paper("Recorder", 3, DevUi.Text("Macro recorder", Line(0, 300), 24, weight: FontWeight.Bold), time, record, stop, menu, save)
            .At(RectLayout.At(0, 1, Width, Height(3), 40, -140)).With(whole, new DragAndDropUI(), view).Hidden();

        static float Height(int lines) => lines * 54 + 20;
        // Rows are 54 units apart and begin 16 below the top edge, so row 2 lies at -16 - 2 * 54 =
        // -124.
        static RectLayout Line(int row, float width, float x = 0) => RectLayout.At(0, 1, width, 42, 16 + x, -16 - row * 54);
        static SceneObject Paper(string name, int lines, params IEnumerable<SceneObject> children) =>
            Ui.Container(name, RectLayout.At(0, 1, Width, Height(lines)), children).With(new Image { Tint = DevUi.Paper });
    }

    protected override void OnCreated()
    {
        recButton.Button().Clicked += StartRecording;
        stopRectButton.Button().Clicked += StopRecording;
        downloadMacroButton.Clicked += Download;
        uploadMacroButton.Clicked += Upload;
        PlayAgainButton.Clicked += PlayAgain;
        // Closes only the form. The macro stays in SaveReplayInputs, and the form returns when the
        // next recording stops.
        cancelMacroButton.Clicked += () => saveReplay.Active = false;
        // OnReading is static and would keep a reference to this view, so the handler is
        // registered together with its removal.
        Listen(() => ReadReplayInputs.OnReading += Hide, () => ReadReplayInputs.OnReading -= Hide);
    }

    /// <summary>Updates the window in each frame, because commands can also start and stop a recording.</summary>
    protected override void OnFrame()
    {
        if (WriteReplayInputs.Instance is not { } recorder) return;
        timer.Text = recorder.GetActualTimer();
        // SwitchButtons flips the state, so it may be called only when the two values differ.
        if (recorder.IsBusy != isRecording) SwitchButtons();
    }

    /// <summary>Hides the window while a macro is played, so that the macro's touches reach what lies below.</summary>
    private void Hide(bool isReading) => recUI.Opacity = isReading ? 0 : 1;

    private static void StartRecording() => WriteReplayInputs.Instance!.StartRecording();

    private static void StopRecording() => WriteReplayInputs.Instance!.StopRecording();

    private void SwitchButtons()
    {
        isRecording = !isRecording;
        // The form for saving appears after each recording, even an empty one; UseMacro deals with
        // that case when a button is clicked.
        recButton.Active = menuMacros.Active = saveReplay.Active = !isRecording;
        stopRectButton.Active = isRecording;
    }

    /// <summary>
    /// Sends the time at which the recording began, not the time of the upload. The server's answer
    /// arrives later in the callback, which shows the new number.
    /// </summary>
    private void Upload() => UseMacro(macro => Zelt.CheatsManager?.UploadMacro(userName.Value, descriptionFile.Value, macro,
        SaveReplayInputs.Instance!.dateTimeNow, static id =>
        Dialogs.ShowMessage("Server Message", $"The Uploaded Macro ID is: {id}", "Ok")));

    private void PlayAgain() => UseMacro(static macro => ReadReplayInputs.Instance!.StartReadingFile(macro));

    private void Download()
    {
        // NumberStyles.None accepts digits only. "42" is downloaded, whereas an empty field, "-4",
        // " 42" or a number too large for an int does nothing.
        if (int.TryParse(macroId.Value, NumberStyles.None, CultureInfo.InvariantCulture, out var id))
            ReplaySystemCheats.DownloadAndExecuteMacro(id);
    }

    /// <summary>
    /// Checks for an empty macro first, because GetCurrentMacro throws in that case.
    /// </summary>
    private static void UseMacro(Action<string> action)
    {
        var holder = SaveReplayInputs.Instance!;
        if (holder.IsReplayMacroEmpty) Toast.Show("Macro is Empty");
        else action(holder.GetCurrentMacro());
    }
}
