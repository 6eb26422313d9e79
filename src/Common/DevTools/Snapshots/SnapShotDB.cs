namespace Fernhallow;

public sealed partial class CheatsManager
{
    /// <summary>
    /// The list of snapshots. Each snapshot is linked to the previous and the next one. After a restored snapshot the list branches.
    /// </summary>
    public sealed class SnapShotDB
    {
        public enum TypeSH
        {
            time,
            trigger,
            demand,
            online,
            backup,
        }

        public List<SnapShot> snapShot = [];

        public SnapShot AddSnapshot(string JSON, TypeSH type)
        {
            if (!CheckSpace()) RemoveOldSnapshot();
            var last = snapShot.LastOrDefault(static s => s.Branch == currentBranchId);
            // whether the tester has restored a snapshot; still false while the snapshot "Present" is created
            var isAway = currentBranchId != 0 && Preferences.Has(OriginalKey);
            var before = last?.Filename ?? (isAway ? Preferences.GetText(RestoresKey) : "");
            var made = new SnapShot(NTimeManager.CurrentTime, before, "", type, lastSnapshotID);
            // makes the name unique, because two snapshots get the same name while the game's clock stands still
            made.Filename = FreeName(made.Filename);
            File.WriteAllText(SnapshotFile(made.Filename), JSON);
            snapShot.Add(made);
            lastSnapshotID++;
            last?.NextFile = made.Filename;
            return made;
        }

        public string AddExternalSnapshot(string JSON, SnapShot Data)
        {
            if (!CheckSpace()) RemoveOldSnapshot();
            Data.Filename = FreeName(Data.Filename);
            File.WriteAllText(SnapshotFile(Data.Filename), JSON);
            snapShot.Add(Data);
            return Data.Filename;
        }

        public bool CheckSpace() => GetSnapshotsCount() < MaxSnapShots;

        /// <summary>Whether the file of a snapshot exists. If not, the snapshot is removed from the list.</summary>
        public bool CheckSnapshotFile(SnapShot snapshot)
        {
            if (File.Exists(SnapshotFile(snapshot.Filename))) return true;
            RemoveSnapshot(snapshot);
            return false;
        }

        public SnapShot? ExistServerSnapshot(int serverID) => snapShot.Find(s => s.IDServer == serverID);

        public void RemoveSnapshot(SnapShot? snapshot)
        {
            if (snapshot == null) return;
            foreach (var other in snapShot)
            {
                if (other.PrevFile == snapshot.Filename) other.PrevFile = snapshot.PrevFile;
                if (other.NextFile == snapshot.Filename) other.NextFile = snapshot.NextFile;
            }
            File.Delete(SnapshotFile(snapshot.Filename));
            if (!snapShot.Remove(snapshot) && snapShot.Find(s => s.Filename == snapshot.Filename) is { } same) snapShot.Remove(same);
            SaveDB();
        }

        public void RemoveSnapshot(string fileName) => RemoveSnapshot(snapShot.Find(s => s.Filename == fileName));

        public void RemoveSnapshot(int index)
        {
            if (index < snapShot.Count) RemoveSnapshot(snapShot[index]);
        }

        /// <summary>Deletes the oldest snapshot of a branch. The tester's own save and the restored snapshot are never deleted.</summary>
        public void RemoveOldSnapshot()
        {
            string[] kept = [Preferences.GetText(OriginalKey), Preferences.GetText(RestoresKey)];
            // Finds the oldest snapshot of a branch that can be deleted. Its predecessor is missing or must be kept.
            var others = snapShot.Where(s => !kept.Contains(s.Filename)).Select(static s => s.Filename).ToHashSet();
            if (snapShot.Find(s => !s.Important && others.Contains(s.Filename) && !others.Contains(s.PrevFile)) is { } oldest)
                RemoveSnapshot(oldest);
            else Log.Warning($"Nothing to delete!!(SNAPSHOTS exceed the indicated size: {MaxSnapShots})");
        }

        private string FreeName(string wanted)
        {
            var free = wanted;
            for (var again = 2; snapShot.Exists(s => s.Filename == free); again++) free = $"{wanted}_{again}";
            return free;
        }
    }
}
