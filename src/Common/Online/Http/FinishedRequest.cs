namespace Fernhallow;

public enum RequestResult
{
    Success,
    ConnectionError,
    /// <summary>There is an answer, and it is a refusal.</summary>
    ProtocolError,
    /// <summary>The answer is too large or breaks off.</summary>
    DataProcessingError,
}

/// <summary>How a request has ended.</summary>
/// <param name="Status">0 when there was no answer.</param>
public sealed record FinishedRequest(RequestResult Result, string Error, int Status, string Text)
{
    public bool IsDone => Result == RequestResult.Success;

    /// <summary>Somebody has answered, and be it with a refusal.</summary>
    public bool IsAnswered => Status > 0;
}
