using System.Globalization;
using System.Text;

namespace Fernhallow;

/// <summary>Writes down what fingers do, as a macro that <see cref="ReadReplayInputs"/> can play.</summary>
public sealed class WriteReplayInputs : Component
{
    private const float ShortestSwipe = 50;
    private const float ShortestPinch = 20;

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

    /// <summary>The field was not tapped, but chosen by its window.</summary>
    private bool _isFieldPreselected;

    /// <summary>Tells the whole text after each line.</summary>
    public static event Action<string>? OnWritingInputs;

    public static WriteReplayInputs? Instance => Scenes.The<WriteReplayInputs>();

    public bool isWriting { get; private set; }

    /// <summary>It records, or will in a moment.</summary>
    public bool IsBusy { get; private set; }

    /// <summary>False while the recorder itself is touched.</summary>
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

    /// <summary>What was recorded can be sent from the recorder's window.</summary>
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

    /// <summary>The recorder's own window, or the on-screen keyboard, whose words are written as a field's: it may be off later.</summary>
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
        else if (!isPinch && Differs(touchZeroStartPos, first, ShortestPinch) && Differs(touchOneStartPos, second, ShortestPinch))
        {
            isPinch = true;
            WriteTouch($"Pinch {Text(touchZeroStartPos)} {Text(first)} {Text(touchOneStartPos)} {Text(second)}");
        }
    }

    /// <summary>What is typed into a field is known when the player leaves it.</summary>
    private void TrackSelectedField()
    {
        _isFieldPreselected &= EventSystem.Selected?.Get<InputField>() == _field;
        if (EventSystem.Selected?.Get<InputField>() is not { } field || field == _field) return;
        StopTrackingField();
        (_field, _textBefore) = (field, field.Value);
        field.EditEnded += WriteField;
    }

    /// <summary>Many windows begin with the caret in their field.</summary>
    private void OnFieldSelected(SceneObject? selected)
    {
        if (!isWriting || selected?.Get<InputField>() is not { } field || field == _field || IsRecordingTool(selected)) return;
        TrackSelectedField();
        _isFieldPreselected = true;
    }

    private void WriteField(string text)
    {
        if (VirtualKeyBoard.Instance?.InputFieldSelected is { } field && field == _field) return; // its first key took the focus away
        var (isSecret, isGiven, isChanged) = (_field?.Kind == TextInputKind.Password, _isFieldPreselected, text != _textBefore);
        if (_field is { MultiLine: false } && Keys.IsHeld(Key.Enter)) text += "\n"; // it is more than the end of the words
        StopTrackingField();
        if (!isWriting || (isGiven && !isChanged)) return;
        if (isGiven) WriteWait(); // its window needs the time to open
        Write("Field " + (isSecret ? "" : text.Replace("\n", "\\n")));
    }

    private void StopTrackingField()
    {
        if (_field != null) _field.EditEnded -= WriteField;
        (_field, _isFieldPreselected) = (null, false);
    }

    /// <summary>What it leaves to luck, such as the plot for a new house, falls the same way when it is played.</summary>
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
