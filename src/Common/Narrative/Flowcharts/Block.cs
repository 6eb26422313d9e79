namespace Fernhallow;

/// <summary>A list of commands that run one after another. Each command decides when the next one starts.</summary>
public sealed class Block(Flowchart flowchart, string name)
{
    private static readonly HashSet<Block> _executing = [];

    private static readonly ResetAtRestart _reset = new(() =>
    {
        LastExecutionTime = default;
        _executing.Clear();
    });

    private int _index = -1;
    private int _entry; // number of the current step, which shows whether a late callback still belongs to this step

    /// <summary>When a block of any flowchart was last started, by the device's clock.</summary>
    public static DateTime LastExecutionTime { get; private set; }

    /// <summary>
    /// All blocks that are running now, in all flowcharts. Blocks that wait for the player or for time to pass are included.
    /// </summary>
    public static IReadOnlyCollection<Block> AllExecuting => _executing;

    public Flowchart Flowchart => flowchart;
    public string Name => name;
    public List<Command> Commands { get; } = [];
    public bool IsExecuting => _index >= 0;

    /// <summary>The command that is running, or null.</summary>
    public Command? Current => IsExecuting ? Commands[_index] : null;

    /// <summary>Number of times that the block has been started.</summary>
    public int ExecutionCount { get; private set; }

    public bool Execute()
    {
        if (IsExecuting) return false;
        ExecutionCount++;
        _executing.Add(this);
        LastExecutionTime = Time.Device.GetLocalNow().DateTime;
        Enter(0);
        return true;
    }

    public void Stop()
    {
        _index = -1;
        _entry++;
        _executing.Remove(this);
    }

    /// <summary>Runs the next command, unless the block has left the given step in the meantime.</summary>
    internal void Continue(int entry)
    {
        if (entry == _entry && IsExecuting) Enter(_index + 1);
    }

    /// <summary>Continues after the "Else" or "End" that belongs to the current condition.</summary>
    internal void Skip(int entry, bool stopAtElse)
    {
        if (entry != _entry || !IsExecuting) return;
        var depth = 0;
        for (var i = _index + 1; i < Commands.Count; i++)
        {
            switch (Commands[i])
            {
                case ConditionCommand:
                    depth++;
                    break;
                case End when depth == 0:
                case Else when depth == 0 && stopAtElse:
                    Enter(i + 1);
                    return;
                case End:
                    depth--;
                    break;
            }
        }
        Stop();
    }

    private void Enter(int at)
    {
        if (at >= Commands.Count || (flowchart.Destroyed && Commands[at].Waits))
        {
            Stop();
            return;
        }
        _index = at;
        var entry = ++_entry;
        try
        {
            Commands[at].Enter(entry);
        }
        catch (Exception exception)
        {
            Log.Failure(Commands[at], exception);
            Continue(entry); // the block continues without the command that failed
        }
    }
}
