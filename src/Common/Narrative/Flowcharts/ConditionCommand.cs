namespace Fernhallow;

/// <summary>A condition in a flowchart. The commands after it, up to "Else" or "End", run only if the condition is true.</summary>
public abstract class ConditionCommand : Command
{
    public virtual bool HasNeededProperties => true;

    /// <summary>
    /// Checks the condition. It is called only once for each run of the command, because the check can have an effect, such as a purchase.
    /// </summary>
    public abstract bool Evaluate();

    public sealed override void OnEnter()
    {
        if (HasNeededProperties && Evaluate()) Continue();
        else Skip(stopAtElse: true);
    }
}

/// <summary>Separates the commands for a true condition from those for a false one.</summary>
public sealed class Else : Command
{
    public override void OnEnter() => Skip(stopAtElse: false);
}

/// <summary>Ends the commands that depend on a condition.</summary>
public sealed class End : Command
{
    public override void OnEnter() => Continue();
}
