namespace Fernhallow;

/// <summary>What the account service is asked, by the names of the questions.</summary>
public sealed class AccountQueries : DataAsset
{
    public const string Path = "AccountQueries";

    [Holds("text")]
    public required Dictionary<string, string> User { get; init; }
}
