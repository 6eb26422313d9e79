namespace Fernhallow;

/// <summary>What follows it, as far as "Else" or "End", runs only when the answer is yes.</summary>
public abstract class ConditionCommand : Command
{
    public virtual bool HasNeededProperties => true;

    /// <summary>Asked exactly once an entry: the question may cost something.</summary>
    public abstract bool Evaluate();

    public sealed override void OnEnter()
    {
        if (HasNeededProperties && Evaluate()) Continue();
        else Skip(stopAtElse: true);
    }
}

/// <summary>Parts what runs after a yes from what runs after a no.</summary>
public sealed class Else : Command
{
    public override void OnEnter() => Skip(stopAtElse: false);
}

/// <summary>The end of what hangs on a condition.</summary>
public sealed class End : Command
{
    public override void OnEnter() => Continue();
}
