namespace Fernhallow.Bench;

/// <summary>What happens to the folders of one to three computers.</summary>
internal enum FolderEvent
{
    Evening,
    OldVersionEvening,
    CopyAll,
    CopyOne,
    Synchronize,
    KeepOnlyOne,
    RestoreRemoved,
    MakeBackup,
    RestoreBackup,
    Damage,
    Repair,
}
