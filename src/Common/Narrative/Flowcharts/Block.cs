namespace Fernhallow;

/// <summary>Commands that run one after another, each until it continues.</summary>
public sealed class Block(Flowchart flowchart, string name)
{
    private static readonly HashSet<Block> _executing = [];

    private static readonly ResetAtRestart _reset = new(() =>
    {
        LastExecutionTime = default;
        _executing.Clear();
    });

    private int _index = -1;
    private int _entry; // counts every step of this block, so that a late answer can be told from one that is awaited

    /// <summary>When any block of any flowchart began last, by the device's clock.</summary>
    public static DateTime LastExecutionTime { get; private set; }

    /// <summary>Those of all stories that are being told, or pause.</summary>
    public static IReadOnlyCollection<Block> AllExecuting => _executing;

    public Flowchart Flowchart => flowchart;
    public string Name => name;
    public List<Command> Commands { get; } = [];
    public bool IsExecuting => _index >= 0;

    /// <summary>The one that runs.</summary>
    public Command? Current => IsExecuting ? Commands[_index] : null;

    /// <summary>How often it has begun.</summary>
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

    /// <summary>Goes on behind the command, if it is still the one that runs.</summary>
    internal void Continue(int entry)
    {
        if (entry == _entry && IsExecuting) Enter(_index + 1);
    }

    /// <summary>Goes on behind the "Else" or "End" that belongs to a condition.</summary>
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
        catch (Exception fault)
        {
            Log.Failure(Commands[at], fault);
            Continue(entry); // a story goes on without the line that failed
        }
    }
}
