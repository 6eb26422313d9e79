namespace Fernhallow.Tests;

/// <summary>Checks that the game can play every melodic effect in the key of every piece of music.</summary>
public sealed class SoundKeys : IContentCheck
{
    private const string Films = "Films"; // no music is heard during a film

    public IEnumerable<string> FindErrors()
    {
        var pieces = AudioDatabase.GetAllAudios().FindAll(static s => s.Key >= 0);
        foreach (var effect in AudioDatabase.GetAllAudios().Where(static s => s.KeyShifts.Count > 0 && s.ParentFolder!.DataName != Films))
        {
            var unfitting = pieces.Where(p => effect.KeyShifts[p.Key] == null).Select(static p => p.DataName).ToArray();
            if (unfitting.Length == 0) continue;
            yield return $"{SourceFiles.FindScore(effect.DataName)}: \"{effect.DataName}\" is out of key with "
                + $"{string.Join(", ", unfitting)}: use fewer different notes, for example no f or no b in c major";
        }
    }
}
