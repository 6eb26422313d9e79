namespace Fernhallow;

/// <summary>
/// List of all tutorial steps. Only one step runs at a time. A step that is triggered meanwhile starts when the running one has finished.
/// </summary>
public sealed class TutorialManager : DataAsset
{
    private const string PathInResources = "Others/TutorialManager";

    private static readonly ResetAtRestart _reset = new(() =>
    {
        _instance = null;
        LastFinishedBlock = null;
    });

    private static TutorialManager? _instance;

    private readonly Dictionary<TutorialKeys, TutorialBlock> _byKey;

    public TutorialManager(IReadOnlyList<TutorialBlock> blocks)
    {
        this.blocks = blocks;
        _byKey = blocks.ToDictionary(static b => b.Key);
    }

    public IReadOnlyList<TutorialBlock> blocks { get; }

    /// <summary>Step that was finished last in this session, or null.</summary>
    public static TutorialBlock? LastFinishedBlock { get; private set; }

    public static TutorialManager Instance
    {
        get
        {
            if (_instance != null) return _instance;
            if (Resources.Load<TutorialManager>(PathInResources) is not { } loaded)
            {
                Log.Error($"Tutorial Manager didn't found in {PathInResources}");
                return new TutorialManager([]); // the empty list is not stored, so the next call tries to load the file again
            }
            _instance = loaded;
            // Steps that were interrupted by a restart can start again.
            _instance.CleanAllNotTriggered();
            TutorialManagerController.CreateInstance();
            return _instance;
        }
    }

    public static TutorialManager GetInstance() => Instance;

    public static IReadOnlyDictionary<TutorialKeys, TutorialBlock> Blocks => Instance._byKey;

    /// <summary>Starts a step, or queues it if another one is running.</summary>
    /// <returns>True only if the step has started immediately.</returns>
    public static bool Trigger(TutorialKeys key, Action? onTrigger = null)
    {
        foreach (var active in Instance.blocks)
        {
            if (!active.Triggered) continue;
            active.onFinish += Begin;
            return false;

            void Begin()
            {
                active.onFinish -= Begin;
                Blocks[key].Trigger(onTrigger);
            }
        }
        return Blocks[key].Trigger(onTrigger);
    }

    public static bool Finish(TutorialKeys key) => Blocks[key].Finish();

    public static bool ForceFinish(TutorialKeys key) => Blocks[key].Finish(force: true);

    public static bool Finished(TutorialKeys key) => Blocks[key].Finished;

    public static bool Triggered(TutorialKeys key) => Blocks[key].Triggered;

    public static bool CanTrigger(TutorialKeys key) => Blocks[key].CanTrigger;

    public static bool CanFinish(TutorialKeys key) => Blocks[key].CanFinish;

    public static bool GetState(TutorialKeys key, TutorialBlockStateType type) => type switch
    {
        TutorialBlockStateType.Triggered => Triggered(key),
        TutorialBlockStateType.Finished => Finished(key),
        _ => false,
    };

    public static void SetState(TutorialKeys key, TutorialBlockStateType type, bool value)
    {
        if (type == TutorialBlockStateType.Triggered) Blocks[key].Triggered = value;
        else if (type == TutorialBlockStateType.Finished) Blocks[key].Finished = value;
    }

    public static void Reset(TutorialKeys key) => Blocks[key].Triggered = Blocks[key].Finished = false;

    public static bool AnyTriggered() => Instance.blocks.Any(static b => b.Triggered);

    public static bool AnyFinished() => Instance.blocks.Any(static b => b.Finished);

    public static bool AreAllStepsFinished() => Instance.blocks.All(static b => b.Finished);

    public static void UpdateLastFinishedBlock(TutorialBlock block) => LastFinishedBlock = block;

    public void CleanAllNotTriggered()
    {
        foreach (var block in blocks)
        {
            if (block.Triggered) block.Triggered = false;
        }
    }
}
