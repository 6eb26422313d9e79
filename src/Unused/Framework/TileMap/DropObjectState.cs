namespace Fernhallow;

/// <summary>How an object has come to its place on the map.</summary>
public enum DropObjectState
{
    None,
    BySaveData,
    FirstTime,
    ByMoving,
}
