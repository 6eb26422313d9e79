namespace Fernhallow;

public enum RequestResult
{
    Success,
    ConnectionError,
    /// <summary>The server has answered with an error.</summary>
    ProtocolError,
    /// <summary>The answer is too large or incomplete.</summary>
    DataProcessingError,
}

/// <summary>The result of a request.</summary>
/// <param name="Status">The HTTP status. 0 if there was no answer.</param>
public sealed record FinishedRequest(RequestResult Result, string Error, int Status, string Text)
{
    public bool IsDone => Result == RequestResult.Success;

    /// <summary>Whether the server has answered, even if the answer is an error.</summary>
    public bool IsAnswered => Status > 0;
}
