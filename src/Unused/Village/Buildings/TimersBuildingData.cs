namespace Fernhallow;

/// <summary>A length of time that several buildings share.</summary>
public sealed class TimersBuildingData : DataAsset
{
    public int Seconds { get; init; }
}
