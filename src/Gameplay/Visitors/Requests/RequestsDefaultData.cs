namespace Fernhallow;

/// <summary>Default settings for the requests of neighbours.</summary>
public sealed class RequestsDefaultData : DataAsset
{
    public const string Path = "Visitors/RequestsDefaultData";

    public int _DefaultMaxRequests { get; init; }
    public float _TimeBetweenRequests { get; init; }
    public float _TimeToResetRequestPool { get; init; }

    /// <summary>Id of the rest station that is suggested first.</summary>
    [Holds("rest-stations")]
    public string _DefaultRestStationData { get; init; } = "";

    public BuildingData? DefaultRestStationData =>
        AssetReferencesData.Instance?.IndexedAssetsById.GetValueOrDefault(_DefaultRestStationData) as BuildingData;
}
