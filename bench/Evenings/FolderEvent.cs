namespace Fernhallow.Bench;

/// <summary>Events that change the save folders of the simulated computers.</summary>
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
