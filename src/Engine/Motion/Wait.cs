namespace Fernhallow.Engine;

/// <summary>What a routine waits for: <c>yield return Wait.Seconds(1)</c>.</summary>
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

    /// <summary>Until the frame is drawn and its pixels can be read.</summary>
    public static Wait EndOfFrame { get; } = new(Kinds.EndOfFrame);

    public static Wait FixedStep { get; } = new(Kinds.FixedStep);

    internal Kinds Kind { get; }
    internal float Length { get; }
    internal Func<bool>? Done { get; }
    internal IEnumerator<Wait>? Nested { get; }
    internal Task? Work { get; }

    public static Wait Seconds(float seconds) => new(Kinds.Seconds, seconds);

    public static Wait RealSeconds(float realSeconds) => new(Kinds.RealSeconds, realSeconds);

    /// <summary>Asked once a frame, for the first time in the next one.</summary>
    public static Wait Until(Func<bool> condition) => new(Kinds.Until, condition: condition);

    /// <summary>Runs other steps to their end. Steps that end without waiting cost no frame.</summary>
    public static Wait For(IEnumerator<Wait> nested) => new(Kinds.Nested, nested: nested);

    /// <summary>Until another routine has ended or was stopped.</summary>
    public static Wait For(Routine other) => new(Kinds.Until, condition: () => !other.Running);

    /// <summary>
    /// Until work on another thread, such as a request, has ended, well or not; the steps go on in the game's own thread.
    /// Hand the work the component's <see cref="Component.CancellationToken"/>: <c>var answer = client.SendAsync(question, Ending);
    /// yield return Wait.For(answer);</c> then <c>answer.IsFaulted</c> or <c>answer.Result</c>, which throws what went wrong.
    /// </summary>
    public static Wait For(Task work) => new(Kinds.Work, work: work);
}
