namespace Fernhallow;

/// <summary>The queries for the account service, by their names.</summary>
public sealed class AccountQueries : DataAsset
{
    public const string Path = "AccountQueries";

    [Holds("text")]
    public required Dictionary<string, string> User { get; init; }
}
