namespace Fernhallow.Bench;

/// <summary>What happens to the folders of one to three computers.</summary>
internal enum Deed
{
    Evening,
    OldEvening,
    CopyAll,
    CopyOne,
    KeepAlike,
    LeaveOne,
    PutBack,
    MakeBackup,
    RestoreBackup,
    Damage,
    Repair,
}
