namespace Fernhallow;

/// <summary>Data of one kind of request.</summary>
public sealed record RequestData(string ID, float Duration, Sprite? Icon, int CoinsReward);

/// <summary>List of all kinds of requests.</summary>
public sealed class RequestDatabase : DataAsset
{
    public IReadOnlyList<RequestData> AllRequests { get; init; } = [];

    public RequestData? GetRequestByID(string id) => AllRequests.FirstOrDefault(r => r.ID == id);
}
