using System.Globalization;
using System.Text;

namespace Fernhallow;

/// <summary>Records touches and typed text as a macro that <see cref="ReadReplayInputs"/> can play.</summary>
public sealed class WriteReplayInputs : Component
{
    private const float ShortestSwipe = 50;
    private const float MinPinchDistance = 20;

    private StringBuilder sb = new();
    private int _touchCount;
    private float actualTime;
    private float timer;
    private bool isPinch;
    private Vector2 startTouchPosition;
    private Vector2 touchZeroStartPos;
    private Vector2 touchOneStartPos;
    private InputField? _field;
    private string _textBefore = "";

    /// <summary>Whether the text field was selected by its window, without a tap.</summary>
    private bool _isFieldPreselected;

    /// <summary>Raised after each recorded line, with the text of the whole macro.</summary>
    public static event Action<string>? OnWritingInputs;

    public static WriteReplayInputs? Instance => Scenes.The<WriteReplayInputs>();

    public bool isWriting { get; private set; }

    /// <summary>Whether a recording is running or about to begin.</summary>
    public bool IsBusy { get; private set; }

    /// <summary>Whether touches are recorded at the moment. False while the recorder itself is touched.</summary>
    public bool IsWriteAllowed { get; private set; }

    public void StartRecording()
    {
        Toast.Show("Recording starts in 1 second...", isLong: true);
        StopRoutines();
        IsBusy = true;
        Run(Begin());
    }

    public void StopRecording()
    {
        Toast.Show("Recording has being stopped", isLong: true);
        StopRoutines();
        StopTrackingField();
        (IsBusy, isWriting, IsWriteAllowed, actualTime, timer) = (false, false, false, 0, 0);
    }

    /// <summary>Stops the recording. The tester can then upload the macro in the recorder's window.</summary>
    public void StopRecordingAndUpload() => StopRecording();

    public string GetActualTimer() => string.Create(CultureInfo.InvariantCulture, $"{(int)timer / 60:0}:{(int)timer % 60:00}");

    protected override void OnEnabled()
    {
        Listen(() => Touches.RawTouch += RecordTouch, () => Touches.RawTouch -= RecordTouch);
        Listen(() => EventSystem.SelectedChanged += OnFieldSelected, () => EventSystem.SelectedChanged -= OnFieldSelected);
    }

    protected override void OnFrame()
    {
        if (!isWriting || !IsWriteAllowed) return;
        timer += Time.Delta;
        actualTime += Time.Delta;
    }

    protected override void OnDisabled() => StopTrackingField();

    private static bool Differs(Vector2 start, Vector2 end, float least) => MathF.Abs(start.Length() - end.Length()) > least;

    /// <summary>
    /// Whether the recorder or the on-screen keyboard is at this point. Touches on them are not recorded. The text from the on-screen
    /// keyboard is recorded when it reaches its text field, because the keyboard may be turned off during the replay.
    /// </summary>
    private static bool IsRecordingTool(Vector2 screen) => EventSystem.HitsAt(screen) is [var front, ..] && IsRecordingTool(front);

    private static bool IsRecordingTool(SceneObject sceneObject) =>
        sceneObject.GetAbove<DragAndDropUI>() != null || sceneObject.GetAbove<VirtualKeyBoard>() != null;

    private static string Text(Vector2 point) => string.Create(CultureInfo.InvariantCulture, $"{point.X:0.##} {point.Y:0.##}");

    private IEnumerator<Wait> Begin()
    {
        yield return Wait.Seconds(1);
        sb = new StringBuilder();
        SaveReplayInputs.Instance?.ClearReplayMacro();
        (isWriting, IsWriteAllowed, actualTime, timer, _touchCount) = (true, true, 0, 0, 0);
        OnFieldSelected(EventSystem.Selected);
    }

    private void RecordTouch(Finger finger, TouchPhase phase)
    {
        if (!isWriting || VirtualTouch.IsVirtual(finger)) return;
        if (phase == TouchPhase.Pressed) IsWriteAllowed = !IsRecordingTool(finger.Position);
        if (!IsWriteAllowed)
        {
            IsWriteAllowed = phase != TouchPhase.Pressed;
            return;
        }
        if (sb.Length == 0)
        {
            var rate = Screen.RefreshRate.ToString("0.##", CultureInfo.InvariantCulture);
            Write($"Resolution {Screen.Width} x {Screen.Height} @ {rate}Hz");
        }
        if (Fingers.Down is [var first, var second]) RecordTwoFingers(first.Position, second.Position, phase);
        else if (Fingers.Count == 1) RecordOneFinger(finger.Position, phase);
    }

    private void RecordOneFinger(Vector2 at, TouchPhase phase)
    {
        if (phase == TouchPhase.Pressed) startTouchPosition = at;
        else if (phase == TouchPhase.Released)
        {
            var isSwipe = Differs(startTouchPosition, at, ShortestSwipe);
            if (!isSwipe) TrackSelectedField();
            WriteTouch(isSwipe ? $"Swipe {Text(startTouchPosition)} {Text(at)}" : $"Tap {Text(at)}");
            actualTime = 0;
        }
    }

    private void RecordTwoFingers(Vector2 first, Vector2 second, TouchPhase phase)
    {
        if (phase == TouchPhase.Pressed) (isPinch, touchZeroStartPos, touchOneStartPos) = (false, first, second);
        else if (!isPinch && Differs(touchZeroStartPos, first, MinPinchDistance) && Differs(touchOneStartPos, second, MinPinchDistance))
        {
            isPinch = true;
            WriteTouch($"Pinch {Text(touchZeroStartPos)} {Text(first)} {Text(touchOneStartPos)} {Text(second)}");
        }
    }

    /// <summary>Observes the selected text field, because its final text is only known when the player leaves the field.</summary>
    private void TrackSelectedField()
    {
        _isFieldPreselected &= EventSystem.Selected?.Get<InputField>() == _field;
        if (EventSystem.Selected?.Get<InputField>() is not { } field || field == _field) return;
        StopTrackingField();
        (_field, _textBefore) = (field, field.Value);
        field.EditEnded += WriteField;
    }

    /// <summary>Observes text fields that are selected without a tap, because many windows select their field when they open.</summary>
    private void OnFieldSelected(SceneObject? selected)
    {
        if (!isWriting || selected?.Get<InputField>() is not { } field || field == _field || IsRecordingTool(selected)) return;
        TrackSelectedField();
        _isFieldPreselected = true;
    }

    private void WriteField(string text)
    {
        // Nothing is recorded yet: the on-screen keyboard has taken the focus, but the player is still typing.
        if (VirtualKeyBoard.Instance?.InputFieldSelected is { } field && field == _field) return;
        var (isSecret, isGiven, isChanged) = (_field?.Kind == TextInputKind.Password, _isFieldPreselected, text != _textBefore);
        // If the player leaves the field with the Enter key, a line break is recorded for the key, because it can also trigger an action.
        if (_field is { MultiLine: false } && Keys.IsHeld(Key.Enter)) text += "\n";
        StopTrackingField();
        if (!isWriting || (isGiven && !isChanged)) return;
        if (isGiven) WriteWait(); // the text field belongs to a window, which needs time to open
        Write("Field " + (isSecret ? "" : text.Replace("\n", "\\n")));
    }

    private void StopTrackingField()
    {
        if (_field != null) _field.EditEnded -= WriteField;
        (_field, _isFieldPreselected) = (null, false);
    }

    /// <summary>
    /// Records a touch and seeds the random numbers. The replay uses the same seeds, so that random results, such as the plot for a new
    /// house, are the same.
    /// </summary>
    private void WriteTouch(string line)
    {
        Write(string.Create(CultureInfo.InvariantCulture, $"Wait {actualTime:0.###}"));
        Write(line);
        Dice.Seed(++_touchCount);
    }

    private void WriteWait()
    {
        Write(string.Create(CultureInfo.InvariantCulture, $"Wait {actualTime:0.###}"));
        actualTime = 0;
    }

    private void Write(string line)
    {
        sb.Append(line).Append('\n');
        OnWritingInputs.Raise(sb.ToString());
    }
}
