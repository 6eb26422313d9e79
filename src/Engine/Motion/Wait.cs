namespace Fernhallow.Engine;

/// <summary>Condition for which a routine waits: <c>yield return Wait.Seconds(1)</c>.</summary>
public readonly struct Wait
{
    private Wait(Kinds kind, float seconds = 0, Func<bool>? condition = null, IEnumerator<Wait>? nested = null, Task? work = null)
    {
        Work = work;
        Kind = kind;
        Length = seconds;
        Done = condition;
        Nested = nested;
    }

    internal enum Kinds
    {
        Frame,
        EndOfFrame,
        FixedStep,
        Seconds,
        RealSeconds,
        Until,
        Nested,
        Work,
    }

    public static Wait Frame { get; } = new(Kinds.Frame);

    /// <summary>Waits until the frame is drawn and its pixels can be read.</summary>
    public static Wait EndOfFrame { get; } = new(Kinds.EndOfFrame);

    public static Wait FixedStep { get; } = new(Kinds.FixedStep);

    internal Kinds Kind { get; }
    internal float Length { get; }
    internal Func<bool>? Done { get; }
    internal IEnumerator<Wait>? Nested { get; }
    internal Task? Work { get; }

    public static Wait Seconds(float seconds) => new(Kinds.Seconds, seconds);

    public static Wait RealSeconds(float realSeconds) => new(Kinds.RealSeconds, realSeconds);

    /// <summary>Waits until a condition is true. The condition is checked once per frame, starting with the next frame.</summary>
    public static Wait Until(Func<bool> condition) => new(Kinds.Until, condition: condition);

    /// <summary>Waits until a nested routine has ended. A nested routine that never waits itself takes no extra frame.</summary>
    public static Wait For(IEnumerator<Wait> nested) => new(Kinds.Nested, nested: nested);

    /// <summary>Waits until another routine has ended or was stopped.</summary>
    public static Wait For(Routine other) => new(Kinds.Until, condition: () => !other.Running);

    /// <summary>
    /// Waits until a task on another thread, such as a request, has ended or failed. The routine continues on the game's thread. Pass the
    /// component's <see cref="Component.CancellationToken"/> to the task: <c>var answer = client.SendAsync(request, CancellationToken);
    /// yield return Wait.For(answer);</c> Then check <c>answer.IsFaulted</c>, or read <c>answer.Result</c>, which throws the task's
    /// exception.
    /// </summary>
    public static Wait For(Task work) => new(Kinds.Work, work: work);
}
