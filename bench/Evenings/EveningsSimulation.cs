/*
 * Plays a list of steps against the save system in a temporary folder and returns the first error.
 * Play builds one simulation, and its private namesake carries out each step: evenings go through
 * PlayEvening, StartGame and SaveRepeatedly, while the other events change the files directly.
 * Only evenings return an error text; an exception in any step counts as an error, too. Each save
 * carries its own history, and _contents knows files by their hash, so ReadFolder can tell what a
 * file holds after copying, renaming or truncation. Random choices come from the step's seed, so
 * added or reordered draws change what a seed plays.
 */
using System.Globalization;
using System.Security.Cryptography;
using System.Text.RegularExpressions;

namespace Fernhallow.Bench;

/// <summary>Simulates evenings with the game on one to three computers, and what happens to their save folders in between.</summary>
internal sealed partial class EveningsSimulation : IDisposable
{
    internal const int EveningCount = 20;

    /// <summary>
    /// Sizes of a new village, in characters. A usual start adds 20, so a small village would need
    /// 900 starts to become large.
    /// </summary>
    private const int SmallSize = 2000;
    /// <summary>
    /// _villageText is twice as long, so a large village can grow 1000 times by 20 before the slice
    /// that is saved would exceed the text.
    /// </summary>
    private const int LargeSize = 20_000;

    private static readonly DateTime _start = new(2026, 1, 1, 19, 0, 0);

    /// <summary>Random text for the villages, because the save system could compress a repeated text to almost nothing.</summary>
    private static readonly string _villageText = new(new Random(1).GetItems("abcdefgh".ToCharArray(), 2 * LargeSize));

    private readonly HandClock _clock = new(_start);
    private readonly string _folder = Directory.CreateTempSubdirectory("evenings-").FullName;
    private readonly EveningsComputer[] _computers;
    /// <summary>
    /// The key is a pair of computer numbers, the smaller first. The value is the files that both
    /// had after their last synchronisation, by which a deleted file is told from a new one.
    /// </summary>
    private readonly Dictionary<(int, int), HashSet<string>> _synchronizedFiles = [];

    /// <summary>Content of each file, by the file's hash. If the file is damaged, its undamaged bytes are kept, too.</summary>
    private readonly Dictionary<string, (SaveContent Saved, byte[]? Whole)> _contents = [];

    /// <summary>
    /// One entry for each thing that happens. Evenings extend the last entry in place with
    /// _log[^1], so a new entry must be added before anything is appended.
    /// </summary>
    private readonly List<string> _log = [];

    /// <summary>Number of saves in the current step.</summary>
    private int _saveNumber;

    private EveningsSimulation()
    {
        _computers = [.. "ABC".Select(c => new EveningsComputer($"{c}", Path.Combine(_folder, $"{c}")))];
        Time.Device = _clock;
        // The game waits before it tries again to read a file. Each wait only sets the simulated clock ahead by 31 seconds, so the game
        // soon gives up.
        SavedStates.WaitBeforeRetry = () => _clock.Advance(TimeSpan.FromSeconds(31));
    }

    /// <returns>The first error, or null.</returns>
    internal static EveningsError? Play(IEnumerable<EveningStep> steps)
    {
        // Disposal deletes the folder on every way out. The returned error holds only texts and
        // the log, which stay usable.
        using var story = new EveningsSimulation();
        foreach (var step in steps)
        {
            string? errorText;
            try
            {
                errorText = story.Play(step);
            }
            catch (Exception thrown)
            {
                // The temporary folder has a random name. Without removing it, the same exception
                // would get a different Kind in each run.
                var words = thrown.Message.ReplaceLineEndings(" ").Replace(story._folder, "", StringComparison.Ordinal);
                errorText = $"{thrown.GetType().Name}: {words}";
            }
            if (errorText != null) return new EveningsError(SaveIdPattern().Replace(errorText, "one"), errorText, story._log);
        }
        return null;
    }

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    private string? Play(EveningStep step)
    {
        // Each step has its own dice, so leaving out one step doesn't shift the random numbers of
        // the others.
        var (here, there, dice) = (_computers[step.Computer], _computers[step.OtherComputer], new Random(step.Seed));
        // The player closes the game before using an old version, and before removing or restoring saves.
        if (step.Event is FolderEvent.OldVersionEvening or FolderEvent.KeepOnlyOne or FolderEvent.RestoreBackup) here.OpenGame = null;
        // The counter runs on through the whole step, whoever saves. In step 7 a village may be
        // saved as 7.1 and 7.2, and a new one begun that evening as 7b.3.
        _saveNumber = 0;
        if (step.Event == FolderEvent.Evening) SetClock(step, dice);
        var errorText = step.Event == FolderEvent.Evening ? PlayEvening(step, here, $"{step.Number}", dice) : null;
        // Null means that nothing is logged here: an evening writes its own log, and some events
        // find nothing to do, such as a synchronisation of a computer with itself.
        var told = step.Event switch
        {
            FolderEvent.OldVersionEvening => PlayOldVersion(step, here, dice),
            FolderEvent.CopyAll => $"{here} is copied to {there}, each file X as {there.AddCopies(here.Files, dice)}",
            FolderEvent.CopyOne => CopyOne(here, there, dice),
            FolderEvent.Synchronize when here != there => Synchronize(step),
            FolderEvent.KeepOnlyOne => KeepOnlyOne(here, dice),
            FolderEvent.RestoreRemoved => Run(here.RestoreRemoved, $"{here}: the removed saves are put back"),
            FolderEvent.MakeBackup => Run(here.MakeBackup, $"{here}: a backup is made"),
            FolderEvent.RestoreBackup => RestoreBackup(here, dice.Next(2) == 0),
            FolderEvent.Damage => Damage(here, dice),
            FolderEvent.Repair => Repair(here),
            _ => null,
        };
        // Copies change the other computer, so its folder is described.
        if (told != null) _log.Add(
            $"{step.Number}. {told}: {Describe(ReadFolder(step.Event is FolderEvent.CopyAll or FolderEvent.CopyOne ? there : here))}");
        // What is no longer among the last states is forgotten, and counts as news if it comes
        // back. All computers are checked because a step can change two folders. Both IDs are kept
        // because StartGame may add either.
        foreach (var computer in _computers)
            computer.AnnouncedSaves.IntersectWith(EveningsChecker.FindLastStates(ReadFolder(computer))
            .SelectMany(static s => new[] { s.ReportedId, s.Content.SaveId }));
        return errorText;
    }

    /// <param name="evening">First part of the IDs of all saves; see <see cref="SaveContent"/>.</param>
    private string? PlayEvening(EveningStep step, EveningsComputer on, string evening, Random dice)
    {
        var before = ReadFolder(on);
        _log.Add($"{step.Number}. {on}, {_clock.GetLocalNow():yyyy-MM-dd HH:mm:ss}: ");
        // The game may still be open since the last evening. If a wrong clock shows the same day again, the player restarts the game,
        // because an open game would keep only one save for both evenings.
        if (on.OpenGame is { } open && open.Day != _clock.GetLocalNow().Date) _log[^1] += $"{open.Village} is still open";
        else
        {
            on.OpenGame = null;
            if (StartGame(step, on, before, dice) is { } errorText) return errorText;
            // There is neither an error nor a running game: it crashed or couldn't read the disk,
            // so nothing is saved this evening.
            if (on.OpenGame == null) return null;
        }
        var last = SaveRepeatedly(evening, on, dice);
        // The comparison with step.Computer ends the recursion: PlayOnOtherComputer calls this
        // method again for the other computer, which must not change computers once more.
        if (step.Computer != step.OtherComputer && on == _computers[step.Computer] && dice.Next(4) == 0)
        {
            if (PlayOnOtherComputer(step, dice) is { } errorText) return errorText;
            before = ReadFolder(on); // the synchronisation may have removed files
            _log.Add($"{step.Number}. {on}");
            if (dice.Next(3) > 0)
            {
                _log[^1] += " goes on";
                // The name comes from the village, not from the parameter, because a new village
                // may have been started: its saves go on as 7b, not 7.
                last = SaveRepeatedly(on.OpenGame!.Village.Evening, on, dice);
            }
        }
        var after = ReadFolder(on);
        _log[^1] += $": {Describe(after)}";
        if (dice.Next(4) > 0) on.OpenGame = null;
        else _log[^1] += ", and the game stays open";
        // The evening's last states must remain as well as what was there before. They have no
        // file name here, since only their content is known.
        return EveningsChecker.CheckRemaining([.. before, .. last.Select(static s => new SaveFileOnDisk("", s, IsWhole: true))], after);
    }

    /// <summary>
    /// The player changes to another computer that shares the folder, while the game on the first one stays open. The idle game
    /// may go on saving.
    /// </summary>
    private string? PlayOnOtherComputer(EveningStep step, Random dice)
    {
        // Drawn once, so the idle game saves both before and after the synchronisation, or not at
        // all. The second save is missing on the other computer while its player goes on there, so
        // the two histories part until the next synchronisation.
        var (idle, isIdleSaved) = (_computers[step.Computer], dice.Next(2) == 0);
        if (isIdleSaved) SaveIdle();
        _log.Add($"{step.Number}. {Synchronize(step)}");
        if (isIdleSaved) SaveIdle();
        var errorText = PlayEvening(step, _computers[step.OtherComputer], $"{step.Number}{SaveContent.OtherComputer}", dice);
        _log.Add($"{step.Number}. {Synchronize(step)}");
        return errorText;

        void SaveIdle() => SaveRepeatedly(idle.OpenGame!.Village.Evening, idle, dice, isIdle: true);
    }

    /// <summary>
    /// Starts the game on a computer, and reads its messages. In some steps the game crashes at once, which is no error of the save system.
    /// </summary>
    /// <returns>Description of the error, or null.</returns>
    private string? StartGame(EveningStep step, EveningsComputer on, SaveFileOnDisk[] there, Random dice)
    {
        // In one of 20 starts the latest save can't be read, nor can its copies. The changed array
        // replaces the parameter, so the checks below know of it.
        if (dice.Next(20) == 0 && there.MaxBy(static s => s.Content.Order) is { } latest)
            there = [.. there.Select(s => s with { IsUnreadable = s.Content == latest.Content })];
        var isRefused = there.Any(static s => s.IsUnreadable);
        if (isRefused) _log[^1] += "the disk can't read the latest save, ";
        if (Open(on, there) is not { } states) return null;

        var past = states.Values.GetValueOrDefault("past") as string ?? "";
        // The opened save is recognised by the history that Save wrote into it. An empty history
        // means a new village; one that matches no file is an error.
        var opened = there.FirstOrDefault(s => string.Join(' ', s.Content.History) == past)?.Content;
        _log[^1] += opened == null ? "a new village" : $"{opened} is opened";
        if (opened == null && past.Length > 0) return "the opened save isn't in the folder";
        var judge = new EveningsChecker(there, opened, on.AnnouncedSaves);
        // After KeepOnlyOne the game must open exactly the kept save, as long as the folder still
        // has the same description. Otherwise, or before any choice, when There is null, the
        // checker decides.
        var errorText = isRefused || on.ChosenSave.There != Describe(there) ? judge.CheckOpened(step.IsClockWrong)
            : on.ChosenSave.Saved == opened ? null : $"{opened} was opened, but the player has chosen {on.ChosenSave.Saved}";
        // A surprise is held back until the messages are checked, because an error there goes
        // first. If the game crashes, it is dropped.
        var isSurprise = errorText != null && EveningsChecker.IsSurprise(errorText);
        if (errorText != null && !isSurprise) return errorText;
        // The crash comes before the messages are recorded, so the player counts as not having
        // heard them, and OpenGame stays null.
        if (dice.Next(10) == 0)
        {
            _log[^1] += ", and the game crashes";
            return null;
        }

        on.LastMessageFiles = [.. states.Others.Concat(states.Unread).Concat(states.Damaged).Select(static f => f.Path)];
        // When all is lost, each save in the folder counts as reported, whether a message names
        // its file or not.
        string[] news =
            [.. there.Where(s => states.HasLostAll || on.LastMessageFiles.Contains(s.File)).Select(static s => s.ReportedId).Distinct()];
        if (news.Length > 0) _log[^1] += $", reports {string.Join(' ', news)}";
        if (judge.CheckMessages(on.LastMessageFiles, states.HasLostAll) is { } unsaid) return unsaid;
        if (isSurprise) return errorText;
        string[] refused =
            [.. there.Where(s => s.IsUnreadable && on.LastMessageFiles.Contains(s.File)).Select(static s => s.Content.SaveId)];
        on.AnnouncedSaves.UnionWith([.. news, .. refused]);
        // The opened save isn't waiting any more. If another one opens later, this one can be news
        // again.
        if (opened != null) on.AnnouncedSaves.Remove(opened.SaveId);

        string[] heard = [.. there.SelectMany(static s => s.Content.AnnouncedIds), .. news, .. refused];
        // Only reports about saves that still lie in the folder are carried on; the village
        // forgets the others.
        string[] knows = [.. there.Select(static s => s.ReportedId).Intersect([.. opened?.KnownIds ?? [], .. news])];
        // An existing village mostly grows by 20. In one of 12 starts it may jump instead: 2040
        // becomes 20,000 or stays 2040, but never shrinks.
        var size = opened != null && dice.Next(12) > 0 ? opened.Size + 20 : Math.Max(opened?.Size ?? 0, NewSize(dice));
        var village = new SaveContent(opened?.History ?? [], opened?.Replaced ?? [], heard, knows, size);
        states.IsVerified = dice.Next(3) > 0;
        // Only now does PlayEvening see a running game and let it save.
        on.OpenGame = new OpenGame(states, village, _clock.GetLocalNow().Date);
        return null;
    }

    /// <returns>The opened saves. Null if the game has ended at once because the disk can't read any save.</returns>
    private SavedStates? Open(EveningsComputer on, SaveFileOnDisk[] there)
    {
        string[] refused = [.. there.Where(static s => s.IsUnreadable).Select(static s => s.File)];
        // Makes the save system fail on the chosen files as a bad disk would, while the files
        // themselves stay intact.
        SavedStates.Reading = file => _ = refused.Contains(file) ? throw new IOException("Input/output error", 5) : 0;
        try
        {
            return new SavedStates(on.Folder);
        }
        catch (StartupException) when (refused.Length > 0 && !there.Any(static s => s.CanBeRead))
        {
            // Ending is accepted only if a file was refused and no other save can be read. Any
            // other StartupException reaches Play and is reported.
            _log[^1] += "the game reports this and ends";
            return null;
        }
        finally
        {
            // The hook is static, so without this the refusal would outlast this start.
            SavedStates.Reading = null;
        }
    }

    /// <returns>The last save of the day. If the player has started a new village on that day, the last save of the old village, and then
    /// that of the new one.</returns>
    private List<SaveContent> SaveRepeatedly(string evening, EveningsComputer on, Random dice, bool isIdle = false)
    {
        var (states, now, _) = on.OpenGame!;
        var last = new List<SaveContent>();
        Save(evening);
        // At most one new village an evening: a second would be called 7bb, which SaveIdPattern
        // doesn't match.
        if (!isIdle && !evening.EndsWith('b') && dice.Next(15) == 0)
        {
            states.StartNewSave();
            // The old history moves to Replaced, which shows later that this village was begun in
            // place of the old one.
            now = now with { History = [], Replaced = [.. now.Replaced, .. now.History], Size = NewSize(dice) };
            Save(evening + "b");
        }
        // Each save made a new record, so the last one is put back for the saves that follow in
        // this or a later evening.
        on.OpenGame = new OpenGame(states, now, _clock.GetLocalNow().Date);
        return last;

        void Save(string evening)
        {
            for (var times = dice.Next(1, 5); times > 0; times--)
            {
                if (!isIdle) PlayerPresence.Refresh();
                var mark = isIdle ? $"{SaveContent.Idle}" : "";
                now = now with { History = [.. now.History, $"{evening}.{++_saveNumber}{mark}"] };
                // StartGame and Read look for these keys, so they must change together. The length
                // of the village text is the size.
                states.Write(new Dictionary<string, object>
                {
                    ["past"] = string.Join(' ', now.History),
                    ["replaced"] = string.Join(' ', now.Replaced),
                    ["heard"] = string.Join(' ', now.AnnouncedIds.Distinct()),
                    ["knows"] = string.Join(' ', now.KnownIds.Distinct()),
                    ["village"] = _villageText[..now.Size],
                });
                _clock.Advance(TimeSpan.FromMinutes(10));
            }
            // Added after the loop, so only the last of the one to four saves has to remain.
            last.Add(now);
        }
    }

    private static int NewSize(Random dice) => dice.Next(2) == 0 ? SmallSize : LargeSize;

    /// <summary>
    /// A right clock shows 19:00, one day later for each step number: step 3 is 4 January 2026. A
    /// wrong one shows that day in 2020 or 2028, or a fixed time in 2001, but in half of the cases
    /// it happens to be right.
    /// </summary>
    private void SetClock(EveningStep step, Random dice) => _clock.JumpTo((step.IsClockWrong ? dice.Next(6) : 0) switch
    {
        1 => _start.AddDays(step.Number).AddYears(-6),
        2 => _start.AddDays(step.Number).AddYears(2),
        3 => new DateTime(2001, 1, 1, 0, 0, 5), // a clock without a battery shows the same time on each computer
        _ => _start.AddDays(step.Number),
    });

    private string PlayOldVersion(EveningStep step, EveningsComputer on, Random dice)
    {
        var file = Path.Combine(on.Folder, OldVersionSave.FileName);
        // Needed even if nothing is written yet, because deleting a file in a missing folder
        // throws.
        Directory.CreateDirectory(on.Folder);
        var whole = ReadFolder(on).Where(static s => s.IsWhole).ToDictionary(static s => s.File, static s => s.Content);
        // The older version goes on from its own file if that is whole, and may first copy it as
        // the backup. Otherwise it takes the backup if that is whole, and else begins anew after
        // removing any damaged file.
        if (whole.TryGetValue(file, out var before))
        {
            if (dice.Next(2) == 0) File.Copy(file, file + OldVersionSave.BackupSuffix, overwrite: true);
        }
        else if (whole.TryGetValue(file + OldVersionSave.BackupSuffix, out before)) File.Copy(file + OldVersionSave.BackupSuffix, file,
            overwrite: true);
        else File.Delete(file);
        var size = Math.Max(before?.Size ?? 0, NewSize(dice)) + 20;
        string[] past = [.. before?.History ?? [], $"{step.Number}.1"];
        var evening = new SaveContent(past, [], [], [], size, IsOld: true, HasWriteCount: dice.Next(3) > 0);
        OldVersionSave.Write(file, evening, _villageText[..size]);
        // Registered at once, because Read would not mark the content as old.
        _contents[HashOf(File.ReadAllBytes(file))] = (evening, null);
        return $"{on}: an older version continues {before?.SaveId ?? "no save"}";
    }

    private string? CopyOne(EveningsComputer from, EveningsComputer to, Random dice)
    {
        if (Pick(from.Files, dice) is not { } file) return null;
        var moment = ReadFolder(from).First(s => s.File == Path.Combine(from.Folder, file.Key)).ReportedId;
        return $"{moment} is copied from {from} to {to}, file X as {to.AddCopies([file], dice)}";
    }

    private string Synchronize(EveningStep step)
    {
        var pair = (Math.Min(step.Computer, step.OtherComputer), Math.Max(step.Computer, step.OtherComputer));
        // The set is empty the first time, so no file counts as deleted and both folders are
        // merged.
        if (!_synchronizedFiles.TryGetValue(pair, out var known)) _synchronizedFiles[pair] = known = [];
        // Where both have a file of the same name, that of step.Computer overwrites the other, so
        // the order matters here, unlike in the key.
        _computers[step.Computer].SynchronizeWith(_computers[step.OtherComputer], known);
        return $"{_computers[step.Computer]} and {_computers[step.OtherComputer]} are synchronised";
    }

    /// <summary>Removes all saves except one. If the last message named some saves, the player keeps one of them.</summary>
    private string? KeepOnlyOne(EveningsComputer on, Random dice)
    {
        var whole = ReadFolder(on).Where(static s => s.IsWhole).ToArray();
        if (whole.Length == 0) return null;
        var named = whole.Where(s => on.LastMessageFiles.Contains(s.File)).ToArray();
        var left = dice.GetItems(named.Length > 0 ? named : whole, 1)[0];
        on.KeepOnly(left.File);
        // Described after the removal, because StartGame compares this text with the folder to see
        // whether the choice still holds.
        on.ChosenSave = (left.Content, Describe(ReadFolder(on)));
        return $"{on}: all saves except {left.Content} are removed";
    }

    private static string RestoreBackup(EveningsComputer on, bool inItsPlace)
    {
        on.RestoreBackup(inItsPlace);
        return $"{on}: the backup {(inItsPlace ? "replaces the folder" : "is copied over the folder")}";
    }

    private string? Damage(EveningsComputer on, Random dice)
    {
        var whole = ReadFolder(on).Where(static s => s.IsWhole).ToArray();
        if (whole.Length == 0) return null;
        var hit = dice.Next(3) > 0 ? whole.MaxBy(static s => s.Content.Order)! : dice.GetItems(whole, 1)[0];
        var bytes = File.ReadAllBytes(hit.File);
        var damaged = bytes[..(bytes.Length / 2)];
        // Registered before the next ReadFolder, which would otherwise try to parse the truncated
        // file. The kept bytes mark it as damaged and let Repair restore it.
        _contents[HashOf(damaged)] = (hit.Content, bytes);
        File.WriteAllBytes(hit.File, damaged);
        return $"{on}: {hit.Content} is truncated";
    }

    private string Repair(EveningsComputer on)
    {
        foreach (var (file, bytes) in on.Files)
        {
            // The hash is known, since Play ends each step by reading all folders. Restored bytes
            // have the hash of the undamaged file, so the save counts as whole again.
            if (_contents[HashOf(bytes)].Whole is { } whole) on.WriteFile(file, whole);
        }
        return $"{on}: all saves are repaired";
    }

    private static string Run(Action act, string words)
    {
        act();
        return words;
    }

    private static KeyValuePair<string, byte[]>? Pick(Dictionary<string, byte[]> files, Random dice) =>
        files.Count == 0 ? null : files.ElementAt(dice.Next(files.Count));

    private SaveFileOnDisk[] ReadFolder(EveningsComputer on) => [.. on.Files.Select(f =>
    {
        var (path, key) = (Path.Combine(on.Folder, f.Key), HashOf(f.Value));
        // Only content not seen before is parsed, so it must be a readable save of the current
        // version. Any other way of changing files has to register its result first.
        if (!_contents.TryGetValue(key, out var content)) _contents[key] = content = (Read(path), null);
        return new SaveFileOnDisk(path, content.Saved, content.Whole == null);
    })];

    private static SaveContent Read(string file)
    {
        var values = SavedFiles.Read(file);
        return new SaveContent(List("past"), List("replaced"), List("heard"), List("knows"), ((string)values["village"]).Length);

        // An empty text gives an empty list, not one with an empty ID.
        string[] List(string key) => ((string)values[key]).Split(' ', StringSplitOptions.RemoveEmptyEntries);
    }

    /// <summary>
    /// Copies of a save count once, so copying the chosen save under another name doesn't end the
    /// player's choice.
    /// </summary>
    private static string Describe(SaveFileOnDisk[] there) => string.Join(' ', there.Select(static s => s.ReportedId).Distinct());

    private static string HashOf(byte[] bytes) => Convert.ToHexString(SHA256.HashData(bytes));

    /// <summary>
    /// Must cover all marks that can be in an ID. An unmatched letter would stay in Kind, and
    /// similar errors would be counted apart.
    /// </summary>
    [GeneratedRegex(@"[0-9]+a?b?\.[0-9]+i?")]
    private static partial Regex SaveIdPattern();
}
