using System.Globalization;

namespace Fernhallow;

/// <summary>Tutorial step with its saved state: whether it is running, and whether it is finished.</summary>
public sealed class TutorialBlock
{
    public TutorialBlock(TutorialKeys key, int order, TutorialKeys prerequisite)
    {
        (this.key, this.order, blockFinishedForTrigger, name) = (key, order, prerequisite, key.ToString());
        triggeredState = new State(TutorialBlockStateType.Triggered, Id);
        finishedState = new State(TutorialBlockStateType.Finished, Id);
    }

    private readonly TutorialKeys key;
    private readonly int order;
    private readonly TutorialKeys blockFinishedForTrigger;

    public event Action? onTrigger;
    public event Action? onFinish;

    public string name { get; }
    public int Id => (int)key;

    /// <summary>Position of the step among all steps, counted from 1.</summary>
    public int Order => order;
    public TutorialKeys Key => key;

    /// <summary>Step that has to be finished before this one can start.</summary>
    public TutorialKeys BlockFinishedForTrigger => blockFinishedForTrigger;
    public State triggeredState { get; }
    public State finishedState { get; }

    public bool Triggered { get => triggeredState; set => triggeredState.Set(value); }
    public bool Finished { get => finishedState; set => finishedState.Set(value); }

    public bool CanTrigger => !Triggered && !Finished
        && (blockFinishedForTrigger == TutorialKeys.None || TutorialManager.Finished(blockFinishedForTrigger));

    public bool CanFinish => Triggered && !Finished;

    public bool Trigger(Action? begun = null)
    {
        if (!CanTrigger) return false;
        Triggered = true;
        begun?.Invoke();
        onTrigger.Raise();
        return true;
    }

    /// <param name="force">Whether to finish the step even if it is not running.</param>
    public bool Finish(bool force = false)
    {
        if (!CanFinish && !force) return false;
        Triggered = false;
        Finished = true;
        onFinish.Raise();
        return true;
    }

    /// <summary>Saved flag of a tutorial step.</summary>
    public sealed class State(TutorialBlockStateType type, int id)
    {
        /// <summary>Name of the saved variable in the collection "Tutorial".</summary>
        public string SaveKey { get; } = type + "_" + id.ToString(CultureInfo.InvariantCulture);

        public void Set(bool value) => SaveManager.SetPersistentVariable("Tutorial", SaveKey, value);

        public static implicit operator bool(State state) => SaveManager.GetPersistentVariable("Tutorial", state.SaveKey, false);
    }
}
