using System.Globalization;
using TypeSH = Fernhallow.CheatsManager.SnapShotDB.TypeSH;

namespace Fernhallow;

/// <summary>A copy of the whole save, with links to the previous and the next copy.</summary>
public sealed class SnapShot
{
    [Saved] private int idServer = -1;
    [Saved] private int branch = CheatsManager.currentBranchId;
    [Saved] private long timestamp; // in ticks of 100 nanoseconds since the year 1
    [Saved] private string file = "";
    [Saved] private int type;
    [Saved] private string? author;
    [Saved] private string prevFile = "";
    [Saved] private string nextFile = "";
    [Saved] private string name = "";
    [Saved] private string description = "";
    [Saved] private bool important;
    [Saved] private string version = "";
    [Saved] private string os = "";

    /// <summary>Creates a snapshot that comes from another source, such as the testers' service.</summary>
    public SnapShot(DateTime time, string file, TypeSH type, string? author, string prevFile, string nextFile, string name,
        string description, bool important, string version, string os, int idServer = -1)
    {
        (timestamp, this.file, this.type, this.author) = (time.Ticks, file, (int)type, author);
        (this.prevFile, this.nextFile, this.name, this.description) = (prevFile, nextFile, name, description);
        (this.important, this.version, this.os, this.idServer) = (important, version, os, idServer);
    }

    /// <summary>Creates a snapshot of this game, with the given number in its name.</summary>
    public SnapShot(DateTime time, string prevFile, string nextFile, TypeSH type, int listID)
        : this(time, FileOf(time), type, null, prevFile, nextFile, "", "", important: false, App.Version, "Android") =>
        name = $"Snapshot-{branch}-{listID}";

    /// <summary>Creates a snapshot of this game, with the next free number in its name.</summary>
    public SnapShot(DateTime time, string prevFile, string nextFile, TypeSH type)
        : this(time, prevFile, nextFile, type, ++CheatsManager.lastSnapshotID)
    {
    }

    /// <summary>Copies a snapshot. The copy belongs to the current branch of the <see cref="SnapShotDB"/>.</summary>
    public SnapShot(SnapShot other) : this(other.Timestamp, other.file, other.Type, other.author, other.prevFile, other.nextFile,
        other.name, other.description, other.important, other.version, other.os, other.idServer)
    {
    }

    private SnapShot() { } // used when the saved list is read

    /// <summary>Number under which other testers find the snapshot, or -1 if it was not uploaded.</summary>
    public int IDServer { get => idServer; set => idServer = value; }
    public int Branch { get => branch; set => branch = value; }
    public DateTime Timestamp => new(timestamp);

    /// <summary>Name of the snapshot's file, without folder and extension. The name also identifies the snapshot.</summary>
    public string Filename { get => file; set => file = value; }
    public TypeSH Type { get => (TypeSH)type; set => type = (int)value; }
    public string? Author { get => author; set => author = value; }
    public string PrevFile { get => prevFile; set => prevFile = value; }
    public string NextFile { get => nextFile; set => nextFile = value; }
    public string Name { get => name; set => name = value; }
    public string Description { get => description; set => description = value; }

    /// <summary>Whether the snapshot is kept when old snapshots are deleted to make room.</summary>
    public bool Important { get => important; set => important = value; }
    public string Version { get => version; set => version = value; }
    public string OS { get => os; set => os = value; }

    internal static string FileOf(DateTime time) =>
        "Snapshot_" + time.ToString(CultureInfo.CurrentCulture).Replace(' ', 'T').Replace('/', '-').Replace(':', '-');

    /// <summary>Returns the save in this snapshot, or null if the file is missing.</summary>
    public string? GetJSON() => File.Exists(CheatsManager.SnapshotFile(file)) ? File.ReadAllText(CheatsManager.SnapshotFile(file)) : null;
}
