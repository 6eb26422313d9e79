using System.Globalization;

namespace Fernhallow.DevTools;

/// <summary>A copy of the whole save, and where it stands among the others.</summary>
public sealed class SnapShot
{
    public int idServer = -1;
    public int branch;

    /// <summary>In units of 100 nanoseconds since the first day of all.</summary>
    public long timestamp;

    /// <summary>The name of its file, without folder and ending; it is its key, too.</summary>
    public string file = "";

    public int type;
    public string? author;
    public string prevFile = "";
    public string nextFile = "";
    public string name = "";
    public string description = "";

    /// <summary>Never thrown away to make room.</summary>
    public bool important;

    public string version = "";
    public string os = "";

    public SnapShot()
    {
    }

    public SnapShot(DateTime time, string prevFile, string nextFile, CheatsManager.SnapShotDB.TypeSH type, int listID)
    {
        (branch, timestamp, this.type) = (CheatsManager.currentBranchId, time.Ticks, (int)type);
        (file, this.prevFile, this.nextFile) = (FileOf(time), prevFile, nextFile);
        (name, version, os) = ($"Snapshot-{branch}-{listID}", App.Version, "Android");
    }

    public DateTime Timestamp => new(timestamp);

    internal static string FileOf(DateTime time) =>
        "Snapshot_" + time.ToString(CultureInfo.CurrentCulture).Replace(' ', 'T').Replace('/', '-').Replace(':', '-');

    /// <summary>Null when its file is missing.</summary>
    public string? GetJSON() => File.Exists(CheatsManager.PathOf(file)) ? File.ReadAllText(CheatsManager.PathOf(file)) : null;
}
