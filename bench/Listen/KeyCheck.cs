using Fernhallow.Tools;

namespace Fernhallow.Bench;

/// <summary>Compares the notes of melodic effects with the key of the music that is heard at the same time.</summary>
internal sealed class KeyCheck
{
    private readonly List<(double At, int HalfTones, string Effect, int Number)> _coming = [];
    private readonly HashSet<int> _outOfKey = [];

    /// <summary>Number of melodic effects.</summary>
    internal int Count { get; private set; }

    /// <summary>The effects with notes that aren't in the key of the music.</summary>
    internal List<string> Errors { get; } = [];

    /// <param name="pitch">Factor of the speed at which the effect is played.</param>
    internal void Add(Score effect, float pitch, double now)
    {
        if (effect.IsMusic || effect.Loops || effect.Melody.Count == 0) return;
        Count++;
        var shift = (int)Math.Round(12 * Math.Log2(pitch / effect.Pitch));
        foreach (var note in effect.Melody)
            _coming.Add((now + note.Start * 60 / effect.Tempo / pitch, note.HalfTones + shift, effect.Name, Count));
    }

    /// <summary>Checks the notes that begin now.</summary>
    /// <param name="scoreOf">Returns the score of a sound.</param>
    internal void Check(double now, Func<SoundClip, Score> scoreOf)
    {
        if (!_coming.Exists(n => n.At <= now)) return;
        var music = KeyMatcher.FindMusic();
        foreach (var note in _coming.Where(n => n.At <= now && music != null))
        {
            var piece = scoreOf(music!.Clip!);
            if (!MusicalKey.Find(piece.Melody).Contains(note.HalfTones) && _outOfKey.Add(note.Number))
                Errors.Add($"{note.Effect} is out of key with {piece.Name} at {(int)now / 60}:{(int)now % 60:00}");
        }
        _coming.RemoveAll(n => n.At <= now);
    }
}
