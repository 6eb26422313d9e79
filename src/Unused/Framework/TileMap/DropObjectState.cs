namespace Fernhallow;

/// <summary>How an object came to the place where it is put down.</summary>
public enum DropObjectState
{
    None,
    BySaveData,
    FirstTime,
    ByMoving,
}
