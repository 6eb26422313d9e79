/*
 * Runs a list of steps against the real save system and returns the first fault, or null. Each
 * computer is a folder under one temporary directory. An evening opens that folder through
 * Preferences, compares what opens and what the player is told with the files that lay there,
 * saves a few times and checks the folder again; the other steps copy, remove, damage or restore
 * files. Saves are recognized by a hash of their bytes, so renaming doesn't hide them. The clock,
 * Preferences and the hooks in SavedStates are static, so only one story can run in a process at a
 * time.
 */
using System.Globalization;
using System.Security.Cryptography;
using System.Text.RegularExpressions;

namespace Fernhallow.Bench;

/// <summary>Evenings on one to three computers, and what happens to their folders in between.</summary>
internal sealed partial class EveningsStory : IDisposable
{
    internal const int Evenings = 20;

    /// <summary>
    /// The village text has room for both sizes and their growth: a step adds at most 20
    /// characters, so from 20,000 it takes 1,000 steps to reach the end of the 40,000 in _village.
    /// </summary>
    private const int Small = 2000;
    private const int Large = 20_000;

    private static readonly DateTime _start = new(2026, 1, 1, 19, 0, 0);

    /// <summary>Can't be packed into nothing.</summary>
    private static readonly string _village = new(new Random(1).GetItems("abcdefgh".ToCharArray(), 2 * Large));

    private readonly HandClock _clock = new(_start);
    private readonly string _folder = Directory.CreateTempSubdirectory("evenings-").FullName;
    private readonly EveningsComputer[] _computers;
    /// <summary>
    /// One set for each pair of computers, with the lower index first. It is handed to KeepAlike
    /// again each time the same pair is made alike.
    /// </summary>
    private readonly Dictionary<(int, int), HashSet<string>> _alike = [];

    /// <summary>What is in a file, and how it was before it was damaged.</summary>
    private readonly Dictionary<string, (SavedEvening Saved, byte[]? Whole)> _contents = [];

    /// <summary>
    /// One entry for each step that did something. An evening adds its entry at the start and
    /// extends it as it goes on, so a fault in the middle still shows how far it came.
    /// </summary>
    private readonly List<string> _told = [];

    private EveningsStory()
    {
        _computers = [.. "ABC".Select(c => new EveningsComputer($"{c}", Path.Combine(_folder, $"{c}")))];
        Time.Device = _clock;
        // Moves the simulated clock instead of sleeping, so waiting costs no real time.
        SavedStates.Pause = () => _clock.Advance(TimeSpan.FromSeconds(31)); // longer than any start waits
    }

    /// <returns>Null when everything was as it should be.</returns>
    internal static EveningsFault? Play(IEnumerable<EveningStep> steps)
    {
        using var story = new EveningsStory();
        foreach (var step in steps)
        {
            string? fault;
            try
            {
                // An exception counts as a fault as well. Its message is put on one line and loses
                // the temporary folder's name, which differs from run to run and would make equal
                // faults look different.
                fault = story.Play(step);
            }
            catch (Exception thrown)
            {
                var words = thrown.Message.ReplaceLineEndings(" ").Replace(story._folder, "", StringComparison.Ordinal);
                fault = $"{thrown.GetType().Name}: {words}";
            }
            // Moments are replaced to get a kind of fault that is the same in other stories: "12.3
            // opens, and the player wants 7b.1" becomes "one opens, and the player wants one".
            if (fault != null) return new EveningsFault(Moment().Replace(fault, "one"), fault, story._told);
        }
        return null;
    }

    public void Dispose()
    {
        // A fault or an exception can leave the game open, so it is ended before its folder is
        // deleted. After a story without faults nothing is open any more, and both calls have to
        // work then too.
        Preferences.Abandon();
        Preferences.Close();
        Directory.Delete(_folder, recursive: true);
    }

    private string? Play(EveningStep step)
    {
        // Each step has its own seed, so leaving out other steps doesn't shift the random numbers
        // that this one gets.
        var (here, there, dice) = (_computers[step.Here], _computers[step.There], new Random(step.Seed));
        var fault = step.Deed == Deed.Evening ? PlayEvening(step, here, dice) : null;
        var told = step.Deed switch
        {
            Deed.OldEvening => PlayOldEvening(step, here, dice),
            Deed.CopyAll => $"{here} is copied over {there}, each X as {there.Copy(here.Files, dice)}",
            Deed.CopyOne => CopyOne(here, there, dice),
            Deed.KeepAlike when here != there => KeepAlike(step),
            Deed.LeaveOne => LeaveOne(here, dice),
            Deed.PutBack => Do(here.PutBack, $"{here}: what was taken out is put back"),
            Deed.MakeBackup => Do(here.MakeBackup, $"{here}: a backup is made"),
            Deed.RestoreBackup => Restore(here, dice.Next(2) == 0),
            Deed.Damage => Damage(here, dice),
            Deed.Repair => Repair(here),
            _ => null,
        };
        // A step that found nothing to do returns null and leaves no entry, and an evening has
        // already written its own. After copying, the folder that received the files is listed.
        if (told != null) _told.Add($"{step.Number}. {told}: {ListOf(Look(step.Deed is Deed.CopyAll or Deed.CopyOne ? there : here))}");
        // Forgets what the player has heard about saves that EveningsJudge.Ends doesn't return for
        // the folder as it is now. If such a save comes back, it counts as unheard. Looking at
        // each computer here also enters new files in _contents, which Repair relies on.
        foreach (var computer in _computers)
            computer.Heard.IntersectWith(EveningsJudge.Ends(Look(computer)).SelectMany(static s => new[] { s.News, s.Saved.Moment }));
        return fault;
    }

    private string? PlayEvening(EveningStep step, EveningsComputer on, Random dice)
    {
        SetClock(step, dice);
        var before = Look(on);
        // In one of 20 evenings the disk refuses the save with the highest day. Its copies under
        // other names have the same moment and are refused too, so none of them can stand in for
        // it. An empty folder has no latest save and stays as it is.
        if (dice.Next(20) == 0 && before.MaxBy(static s => s.Saved.Day) is { } latest)
            before = [.. before.Select(s => s with { IsRefused = s.Saved == latest.Saved })];
        var isRefused = before.Any(static s => s.IsRefused);
        _told.Add($"{step.Number}. {on}, {_clock.GetLocalNow():yyyy-MM-dd HH:mm:ss}: {(isRefused ? "the disk refuses the latest, " : "")}");
        if (!Open(on, before)) return null;

        var past = Preferences.GetText("past");
        // The whole history is compared, not just its last moment. A text that matches no file is
        // a fault, unless it is empty, which means a new village.
        var opened = before.FirstOrDefault(s => string.Join(' ', s.Saved.Past) == past)?.Saved;
        _told[^1] += opened == null ? "a new village" : $"{opened} opens";
        if (opened == null && past.Length > 0) return "something opens that isn't there";
        var judge = new EveningsJudge(before, opened, on.Heard);
        // If the folder still lists the same as when the player left only one save in it, exactly
        // that save has to open, whatever the clock shows. In all other cases, and when the disk
        // refuses a file, the judge decides.
        var fault = isRefused || on.Wanted.There != ListOf(before) ? judge.JudgeOpening(step.IsClockWrong)
            : on.Wanted.Saved == opened ? null : $"{opened} opens, and the player wants {on.Wanted.Saved}";
        if (fault != null) return fault;
        // The game ends before its messages are fetched, so Heard and Told stay as they were and
        // this evening doesn't count as having told the player anything.
        if (dice.Next(10) == 0)
        {
            _told[^1] += ", and the game breaks off";
            Preferences.Abandon();
            Preferences.Close();
            return null;
        }

        var hasLostAll = Preferences.TellLoss();
        string?[] words = [Preferences.TellOthers(), Preferences.TellUnread(), Preferences.TellDamaged()];
        // The messages name files by full path, one on a line, so a line can be compared with
        // LyingEvening.File. LeaveOne uses the list later.
        on.Told = [.. words.OfType<string>().SelectMany(static w => w.Split('\n'))];
        string[] news = [.. before.Where(s => hasLostAll || on.Told.Contains(s.File)).Select(static s => s.News).Distinct()];
        if (news.Length > 0) _told[^1] += $", told of {string.Join(' ', news)}";
        if (judge.JudgeWords(on.Told, hasLostAll) is { } unsaid) return unsaid;
        // Makes a difference for a refused copy that is also damaged: news has it as
        // "12.3-damaged", and this adds "12.3".
        string[] refused = [.. before.Where(s => s.IsRefused && on.Told.Contains(s.File)).Select(static s => s.Saved.Moment)];
        on.Heard.UnionWith([.. news, .. refused]);
        // The village being played doesn't count as heard of, even if a message has just named it.
        if (opened != null) on.Heard.Remove(opened.Moment);

        // Heard collects from all saves in the folder, but Knows takes only what the opened
        // village knew or the player was told just now, and of that only what still lies there.
        string[] heard = [.. before.SelectMany(static s => s.Saved.Heard), .. news, .. refused];
        string[] knows = [.. before.Select(static s => s.News).Intersect([.. opened?.Knows ?? [], .. news])];
        // A village never shrinks. Mostly it grows by 20; otherwise a size is drawn, and one of
        // 2,020 either jumps to 20,000 or stays at 2,020.
        var size = opened != null && dice.Next(12) > 0 ? opened.Size + 20 : Math.Max(opened?.Size ?? 0, NewSize(dice));
        var last = Live(step.Number, new SavedEvening(opened?.Past ?? [], opened?.Replaced ?? [], heard, knows, size), dice);
        var after = Look(on);
        _told[^1] += $": {ListOf(after)}";
        // The end is judged against what lay there before and what was saved tonight, including a
        // village that was given up during the evening.
        return EveningsJudge.JudgeEnd([.. before, .. last.Select(static s => new LyingEvening("", s, IsWhole: true))], after);
    }

    /// <returns>False when there is a village, and the disk gives nothing.</returns>
    private bool Open(EveningsComputer on, LyingEvening[] there)
    {
        string[] refused = [.. there.Where(static s => s.IsRefused).Select(static s => s.File)];
        // Makes reading fail for the refused files during this one start; the finally block takes
        // the hook away again. A StartFailure is accepted only if a file was refused and no other
        // can be read. Otherwise it reaches Play and becomes a fault.
        SavedStates.Reading = file => _ = refused.Contains(file) ? throw new IOException("Input/output error", 5) : 0;
        try
        {
            Preferences.Open(on.Folder);
            return true;
        }
        catch (StartFailure) when (refused.Length > 0 && !there.Any(static s => s.CanBeRead))
        {
            _told[^1] += "the game says so, and ends";
            return false;
        }
        finally
        {
            SavedStates.Reading = null;
        }
    }

    /// <returns>The last state of the evening, and before it that of a village which was given up.</returns>
    private List<SavedEvening> Live(int number, SavedEvening now, Random dice)
    {
        var last = new List<SavedEvening>();
        if (dice.Next(3) > 0) Preferences.Tidy();
        Save($"{number}");
        // In one of 15 evenings the player gives up the village. Its whole past moves to Replaced
        // and a new past begins with a "b": after 12.1 and 12.2 comes 12b.1, and its Origin is
        // 12.2.
        if (dice.Next(15) == 0)
        {
            if (dice.Next(2) == 0) Preferences.BeginAnew();
            else Preferences.DeleteAll();
            now = now with { Past = [], Replaced = [.. now.Replaced, .. now.Past], Size = NewSize(dice) };
            Save($"{number}b");
        }
        // Everything was flushed by then, so the states in the returned list are expected in the
        // folder even after a kill.
        if (dice.Next(3) == 0) Preferences.Abandon(); // killed
        Preferences.Close();
        return last;

        void Save(string evening)
        {
            var times = dice.Next(1, 5);
            for (var time = 1; time <= times; time++)
            {
                // Appends the new moment, such as "12.3" for the third save of step 12. Read
                // expects the same five keys and the same separator, so change both together.
                now = now with { Past = [.. now.Past, $"{evening}.{time}"] };
                Preferences.Set("past", string.Join(' ', now.Past));
                Preferences.Set("replaced", string.Join(' ', now.Replaced));
                Preferences.Set("heard", string.Join(' ', now.Heard.Distinct()));
                Preferences.Set("knows", string.Join(' ', now.Knows.Distinct()));
                Preferences.Set("village", _village[..now.Size]);
                Preferences.Flush();
                _clock.Advance(TimeSpan.FromMinutes(10));
            }
            // Only the last state of the run is kept, because its past contains the earlier ones.
            last.Add(now);
        }
    }

    private static int NewSize(Random dice) => dice.Next(2) == 0 ? Small : Large;

    /// <summary>
    /// Of the six numbers drawn for a wrong clock only 1, 2 and 3 change it, so in half of those
    /// evenings it is right after all. The right time is step.Number days after _start.
    /// </summary>
    private void SetClock(EveningStep step, Random dice) => _clock.JumpTo((step.IsClockWrong ? dice.Next(6) : 0) switch
    {
        1 => _start.AddDays(step.Number).AddYears(-6),
        2 => _start.AddDays(step.Number).AddYears(2),
        3 => new DateTime(2001, 1, 1, 0, 0, 5), // an empty battery, the same on each computer
        _ => _start.AddDays(step.Number),
    });

    private string PlayOldEvening(EveningStep step, EveningsComputer on, Random dice)
    {
        var file = Path.Combine(on.Folder, OldEvening.FileName);
        Directory.CreateDirectory(on.Folder);
        // Damaged files are left out, so the old version goes on from its own whole file, else
        // from the whole earlier one, else from nothing. A damaged database is replaced or deleted
        // before Write gets it.
        var whole = Look(on).Where(static s => s.IsWhole).ToDictionary(static s => s.File, static s => s.Saved);
        if (whole.TryGetValue(file, out var before))
        {
            if (dice.Next(2) == 0) File.Copy(file, file + OldEvening.Earlier, overwrite: true);
        }
        else if (whole.TryGetValue(file + OldEvening.Earlier, out before)) File.Copy(file + OldEvening.Earlier, file, overwrite: true);
        else File.Delete(file);
        var size = Math.Max(before?.Size ?? 0, NewSize(dice)) + 20;
        string[] past = [.. before?.Past ?? [], $"{step.Number}.1"];
        var evening = new SavedEvening(past, [], [], [], size, IsOld: true, Counts: dice.Next(3) > 0);
        OldEvening.Write(file, evening, _village[..size]);
        // Entered by hand, because Read doesn't set IsOld or Counts. Without IsOld, the Day of
        // "12.1" would be 12 instead of -988, and the save would no longer count as older than the
        // others.
        _contents[KeyOf(File.ReadAllBytes(file))] = (evening, null);
        return $"{on}: an older version plays on from {before?.Moment ?? "nothing"}";
    }

    private string? CopyOne(EveningsComputer from, EveningsComputer to, Random dice)
    {
        if (Pick(from.Files, dice) is not { } file) return null;
        var moment = Look(from).First(s => s.File == Path.Combine(from.Folder, file.Key)).News;
        return $"{moment} is copied from {from} to {to}, X as {to.Copy([file], dice)}";
    }

    private string KeepAlike(EveningStep step)
    {
        // Sorted, so that (2, 0) and (0, 2) find the same set.
        var pair = (Math.Min(step.Here, step.There), Math.Max(step.Here, step.There));
        if (!_alike.TryGetValue(pair, out var known)) _alike[pair] = known = [];
        _computers[step.Here].KeepAlike(_computers[step.There], known);
        return $"{_computers[step.Here]} and {_computers[step.There]} are made alike";
    }

    /// <summary>As the player reads in the message about it, or as he likes.</summary>
    private string? LeaveOne(EveningsComputer on, Random dice)
    {
        var whole = Look(on).Where(static s => s.IsWhole).ToArray();
        if (whole.Length == 0) return null;
        // Chooses among the whole files that the last messages named, or among all whole files if
        // none of those is left.
        var named = whole.Where(s => on.Told.Contains(s.File)).ToArray();
        var left = dice.GetItems(named.Length > 0 ? named : whole, 1)[0];
        on.LeaveOnly(left.File);
        // The list is taken after the others are gone. PlayEvening compares it with the folder to
        // see whether the choice still holds.
        on.Wanted = (left.Saved, ListOf(Look(on)));
        return $"{on}: all but {left.Saved} is taken out";
    }

    private static string Restore(EveningsComputer on, bool inItsPlace)
    {
        on.Restore(inItsPlace);
        return $"{on}: the backup is put {(inItsPlace ? "in the place of what is there" : "over it")}";
    }

    private string? Damage(EveningsComputer on, Random dice)
    {
        var whole = Look(on).Where(static s => s.IsWhole).ToArray();
        if (whole.Length == 0) return null;
        var hit = dice.Next(3) > 0 ? whole.MaxBy(static s => s.Saved.Day)! : dice.GetItems(whole, 1)[0];
        var bytes = File.ReadAllBytes(hit.File);
        var damaged = bytes[..(bytes.Length / 2)];
        // The cut bytes are entered before anything looks at the folder, so Look knows them by
        // their hash and doesn't try to read half a file. The whole bytes are kept for Repair.
        _contents[KeyOf(damaged)] = (hit.Saved, bytes);
        File.WriteAllBytes(hit.File, damaged);
        return $"{on}: {hit.Saved} is cut short";
    }

    private string Repair(EveningsComputer on)
    {
        foreach (var (file, bytes) in on.Files)
        {
            // Finds damaged files by content, so copies under other names are repaired too. The
            // lookup needs an entry for each file, and the Look after the previous step has made
            // it.
            if (_contents[KeyOf(bytes)].Whole is { } whole) on.Lay(file, whole);
        }
        return $"{on}: all is whole again";
    }

    private static string Do(Action act, string words)
    {
        act();
        return words;
    }

    private static KeyValuePair<string, byte[]>? Pick(Dictionary<string, byte[]> files, Random dice) =>
        files.Count == 0 ? null : files.ElementAt(dice.Next(files.Count));

    /// <summary>
    /// Reads a file only when its bytes are new, and then takes it as whole. Code that writes
    /// anything Read can't fully describe has to enter it in _contents first.
    /// </summary>
    private LyingEvening[] Look(EveningsComputer on) => [.. on.Files.Select(f =>
    {
        var (path, key) = (Path.Combine(on.Folder, f.Key), KeyOf(f.Value));
        if (!_contents.TryGetValue(key, out var content)) _contents[key] = content = (Read(path), null);
        return new LyingEvening(path, content.Saved, content.Whole == null);
    })];

    private static SavedEvening Read(string file)
    {
        var values = SavedFiles.Read(file);
        return new SavedEvening(List("past"), List("replaced"), List("heard"), List("knows"), ((string)values["village"]).Length);

        // Dropping empty entries turns a list that was saved empty back into an empty array, not
        // into one with an empty moment.
        string[] List(string key) => ((string)values[key]).Split(' ', StringSplitOptions.RemoveEmptyEntries);
    }

    /// <summary>
    /// Copies of a save under several names appear once, so such a copy alone doesn't make a folder
    /// differ from Wanted.There.
    /// </summary>
    private static string ListOf(LyingEvening[] there) => string.Join(' ', there.Select(static s => s.News).Distinct());

    /// <summary>
    /// Arrays as dictionary keys would be compared by reference, so the hash is used as text.
    /// </summary>
    private static string KeyOf(byte[] bytes) => Convert.ToHexString(SHA256.HashData(bytes));

    [GeneratedRegex(@"[0-9]+b?\.[0-9]+")]
    private static partial Regex Moment();
}
