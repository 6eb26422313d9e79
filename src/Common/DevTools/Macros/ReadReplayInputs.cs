namespace Fernhallow;

/// <summary>
/// Plays a recorded macro line by line. The first word of a line determines its handler. When the handler is done, at once or some frames
/// later, it calls <see cref="ReadLineOrLoop"/>.
/// </summary>
public sealed class ReadReplayInputs : Component
{
    /// <summary>Limit for macros without pauses, which would otherwise keep the frame from ending.</summary>
    private const int MaxLinesPerFrame = 2000;

    private const int lastWhileIndexSaved = 0;

    private readonly Dictionary<string, IActionState> statesWithId = ((IActionState[])
    [
        new ResolutionState(), new WaitState(), new TapState(), new SwipeState(), new PinchState(), new FieldState(),
        new WhileState(), new EndState(),
    ]).ToDictionary(static s => s.GetType().Name.Replace("State", ""));

    private string[] macroToArray = [];
    private List<LoopChunk> actionsList = [];
    private int whileLoopIndex;
    private bool paso;
    private int _touchCount;
    private string currentAction = "";
    private bool _isDue;
    private bool _isRunning;

    /// <summary>Raised with true when a macro begins, and with false when it ends.</summary>
    public static event Action<bool>? OnReading;

    public static ReadReplayInputs? Instance => Scenes.The<ReadReplayInputs>();

    /// <summary>The words of the current line.</summary>
    public IReadOnlyList<string> MacroArrayToActions { get; private set; } = [];

    /// <summary>Size of the screen on which the macro was recorded, in pixels.</summary>
    public int WidthSaved { get; set; }

    /// <inheritdoc cref="WidthSaved"/>
    public int HeightSaved { get; set; }

    /// <summary>
    /// Number of jumps that are left for an "End" without a "While". Each jump leads back to the line <see cref="SavedLoopIndex"/>.
    /// </summary>
    public int LoopTimes { get; set; }
    public int Index { get; set; }
    public int SavedLoopIndex { get; set; } = -1;
    public bool IsReading { get; private set; }

    public VirtualTouch virtualTouch => field ??= Require<VirtualTouch>();

    /// <summary>Hides the marks of touches on the screen, because a replay would draw them, too.</summary>
    public static void Test() => PointerInput.SetActive(false, OnlyPointers: true);

    public void ReadCurrentMacro() => StartReadingFile(SaveReplayInputs.Instance!.GetCurrentMacro());

    public void StartReadingFile(string fileString)
    {
        if (IsReading) StopReadingFile();
        Toast.Show("Replay is playing", isLong: true);
        IsReading = true;
        ReadFile(fileString);
        ReadLineOrLoop();
        if (IsReading) OnReading.Raise(true);
    }

    public void StopReadingFile()
    {
        Toast.Show("Replay has ended / stopped", isLong: true);
        OnReading.Raise(false);
        (Index, SavedLoopIndex, whileLoopIndex, paso, IsReading) = (0, -1, 0, false, false);
        StopRoutines();
        virtualTouch.ReleaseAll();
    }

    /// <summary>Continues with the next line.</summary>
    public void ReadLineOrLoop()
    {
        _isDue = true;
        if (_isRunning) return; // the loop below is running already, and continues with the next line itself
        _isRunning = true;
        try
        {
            for (var done = 0; _isDue && IsReading; done++)
            {
                if (done == MaxLinesPerFrame)
                {
                    Run(ContinueAfter(Wait.Frame));
                    return;
                }
                _isDue = false;
                ReadNext();
            }
        }
        finally
        {
            _isRunning = false;
        }
    }

    /// <summary>Continues after a pause in game time.</summary>
    internal void ContinueIn(float seconds) => Run(ContinueAfter(Wait.Seconds(seconds)));

    /// <summary>Splits the macro into parts. From now on the macro is played part by part, with the repetitions of each part.</summary>
    internal void FindWhile() => actionsList = LoopChunk.Cut(macroToArray);

    protected override void OnEnabled() => Listen(() => Touches.RawTouch += SeedDice, () => Touches.RawTouch -= SeedDice);

    protected override void OnDisabled()
    {
        if (IsReading) StopReadingFile();
    }

    private void SeedDice(Finger finger, TouchPhase phase)
    {
        if (IsReading && phase == TouchPhase.Released) Dice.Seed(_touchCount);
    }

    private void ReadFile(string text)
    {
        macroToArray = text.ReplaceLineEndings("\n").Split('\n');
        (actionsList, _touchCount) = ([], 0);
    }

    private void ReadNext()
    {
        try
        {
            if (actionsList.Count > 0) ReadLoop();
            else if (Index < macroToArray.Length) SetAction(macroToArray[Index]);
            else StopReadingFile();
        }
        catch (Exception exception) when (
            exception is FormatException or OverflowException or ArgumentException or IndexOutOfRangeException)
        {
            Log.Warning($"The macro stops at \"{currentAction}\": {exception.Message}");
            StopReadingFile();
        }
    }

    private void SetAction(string line)
    {
        MacroArrayToActions = line.Split(' ');
        currentAction = MacroArrayToActions[0];
        if (currentAction.Length == 0) StopReadingFile();
        else ReadAction(currentAction);
    }

    private void ReadAction(string word)
    {
        if (!statesWithId.TryGetValue(word.TrimStart(), out var state)) throw new FormatException("This command is unknown.");
        if (state is TapState or SwipeState or PinchState) _touchCount++;
        state.Handle(this);
    }

    private void ReadLoop()
    {
        SavedLoopIndex++;
        var chunk = actionsList[whileLoopIndex];
        if (chunk.getBack && SavedLoopIndex == chunk.Length)
        {
            foreach (var other in actionsList.Skip(1)) other.loops = other.maxLoops;
            var left = whileLoopIndex;
            (whileLoopIndex, SavedLoopIndex, paso) = (lastWhileIndexSaved, 0, false);
            chunk = actionsList[whileLoopIndex];
            if (--chunk.loops < 0)
            {
                whileLoopIndex = left + 1;
                GetActionToRead();
                return;
            }
        }
        if (SavedLoopIndex >= chunk.Length) EndOrRepeatLoop(chunk);
        GetActionToRead();
    }

    private void EndOrRepeatLoop(LoopChunk chunk)
    {
        SavedLoopIndex = 0;
        if (chunk.loops > 0)
        {
            var stepsIn = !paso && whileLoopIndex + 1 < actionsList.Count && actionsList[whileLoopIndex + 1].isLoop;
            if (stepsIn) (paso, whileLoopIndex) = (true, whileLoopIndex + 1);
            else chunk.loops--;
            return;
        }
        do whileLoopIndex++;
        while (whileLoopIndex < actionsList.Count && actionsList[whileLoopIndex].Length == 0);
    }

    private void GetActionToRead()
    {
        if (whileLoopIndex < actionsList.Count && SavedLoopIndex < actionsList[whileLoopIndex].Length)
            SetAction(actionsList[whileLoopIndex].actions![SavedLoopIndex]);
        else StopReadingFile();
    }

    private IEnumerator<Wait> ContinueAfter(Wait wait)
    {
        yield return wait;
        ReadLineOrLoop();
    }
}
