namespace Fernhallow;

/// <summary>Duration that several buildings share.</summary>
public sealed class TimersBuildingData : DataAsset
{
    public int Seconds { get; init; }
}
