using System.Globalization;

namespace Fernhallow.Tools;

/// <summary>Writes the table of all sounds that the game reads.</summary>
public static class SoundList
{
    private static readonly (string Name, Func<Score, object> Value)[] _columns =
    [
        ("name", static s => s.Name),
        ("folder", static s => s.Folder),
        ("file", static s => s.File),
        ("group", static s => s.Group),
        ("volume", static s => s.Volume),
        ("loop", static s => s.Loops ? 1 : 0),
        ("spatialBlend", static s => s.HearingDistance > 0 ? 1 : 0),
        ("minDistance", static s => s.HearingDistance > 0 ? s.HearingDistance / 4 : 1),
        ("maxDistance", static s => s.HearingDistance > 0 ? s.HearingDistance : 500),
        ("pitch", static s => s.Pitch),
        ("pitchVariation", static s => s.PitchVariation),
        ("cooldown", static s => s.Cooldown),
        ("fullVolumeRepeats", static s => s.FullVolumeRepeats),
        ("maxRecentTones", static s => s.RecentTonesLimit),
        ("key", static s => s.IsMusic ? MusicalKey.Find(s.Melody).First : -1),
        ("priority", static s => s.Priority >= 0 ? s.Priority : s.IsMusic ? 0 : 128),
        ("startTime", static s => 0),
        ("decrement", static s => 0.1),
        ("delay", static s => 0.08),
        ("fadeExit", static s => s.Loops ? 1 : 0),
    ];

    public static IEnumerable<string> Of(IReadOnlyList<Score> scores) =>
    [
        string.Join('\t', [.. _columns.Select(static c => c.Name), "shifts", "takes"]),
        .. scores.Where(static s => s.TakeIndex == 0).Select(s => string.Join('\t',
        [
            .. _columns.Select(c => Convert.ToString(c.Value(s), CultureInfo.InvariantCulture)),
            s.IsMusic ? "" : string.Join('|', FindShifts([.. scores.Where(t => t.Name == s.Name).SelectMany(static t => t.Melody)])),
            string.Join('|', scores.Where(t => t.TakeIndex > 0 && t.Name == s.Name).Select(static t => t.File)),
        ])),
    ];

    /// <summary>
    /// Returns the half tones by which a melodic effect is shifted in each of the twelve keys. "x" stands for a key that the effect doesn't
    /// fit. Other sounds have an empty list.
    /// </summary>
    private static IEnumerable<string> FindShifts(IReadOnlyCollection<Note> notes) => notes.Count == 0 ? []
        : MusicalKey.All.Select(k => k.FindShift(notes) is { } shift ? shift.ToString(CultureInfo.InvariantCulture) : "x");
}
