/*
 * Compares sounds and requests in both directions. The names from Requested and the pieces in
 * DayNightData must each lead to a sound in AudioDatabase; after that, each sound there must be
 * named somewhere in the code or in the content files. The second search is wider than the first:
 * any text in the code counts, not just one given to a sound member.
 */
using System.Text.RegularExpressions;

namespace Fernhallow.Tests;

/// <summary>Checks that every sound that is requested exists, and that every existing sound is requested.</summary>
public sealed class SoundNames : IContentCheck
{
    private const string Knock = "Knock_";
    private const float MinFilmSeconds = 10;

    /// <summary>
    /// Matched as parts of member names, with case, which is why soundName and SoundName both
    /// appear.
    /// </summary>
    private static readonly string[] _soundMembers = [
        "PlaySound", "PlaySFX", "PlayMusic", "PlayAdaptive", nameof(DayNightController.PlayRoomMusic), "soundName", "SoundName",
        nameof(ModalPopup.openSFX), nameof(ModalPopup.closeSFX)];
    private static readonly string[] _clipOperations = ["PlaySound", "PlaySpatialAudio", "PlayOneShotAudio"];

    public IEnumerable<string> FindErrors()
    {
        foreach (var (name, place) in Requested())
        {
            if (AudioDatabase.GetAudioByAudioName(name) == null) yield return $"{place}: there is no sound \"{name}\"";
        }
        foreach (var row in Resources.Load<DayNightData>(DayNightData.Path)!.dayNightElements)
        {
            foreach (var sound in (AudioData[])[.. row.Pieces, .. row.ambientAudiosData, .. row.callsData])
            {
                if (AudioDatabase.GetAudioByFolderNameAndAudioName(sound.folderName, sound.audio) == null)
                    yield return $"DayNightData.json: in \"{row.title}\" there is no sound \"{sound.audio}\" in \"{sound.folderName}\"";
            }
        }
        var named = CodeText.AllTexts().ToHashSet(StringComparer.OrdinalIgnoreCase);
        var written = string.Join('\n', Directory.EnumerateFiles(GameContent.Folder, "*", SearchOption.AllDirectories)
            .Where(static f => Path.GetExtension(f) is ".csv" or ".json" or ".txt").Select(File.ReadAllText));
        foreach (var sound in AudioDatabase.GetAllAudios())
        {
            // The game plays the wooden version of a sound in place of the original sound, so the code only contains the original name.
            var name = AudioDatabase.GetAudioByAudioName(sound.DataName.Replace(Knock, ""))?.DataName ?? sound.DataName;
            // A code text must equal the name, while a content file may have it within a longer
            // text. The pattern refuses a word character before the name, and one directly behind
            // it or after one space: Rain is found in "Rain, Wind" but not in "Rainbow" or "Rain
            // Two", which could be names of their own.
            var isAsked = named.Contains(name)
                || Regex.IsMatch(written, $@"(?<!\w){Regex.Escape(name)}(?! ?\w)", RegexOptions.IgnoreCase);
            if (!isAsked) yield return $"{SourceFiles.FindScore(name)}: nothing plays \"{name}\"";
            // Sounds of 10 seconds or more are exempt, as are those whose MaxRecentTones is 0.
            if (sound.MaxRecentTones > 0 && sound.Duration < MinFilmSeconds
                && AudioDatabase.GetAudioByAudioName(Knock + sound.DataName) == null)
                yield return $"{SourceFiles.FindScore(sound.DataName)}: \"{sound.DataName}\" has no version for minutes with many tones: "
                    + "its score needs a line \"rings\"";
        }
    }

    /// <summary>Returns the names of sounds that the code and the clips request.</summary>
    private static IEnumerable<(string Name, string Place)> Requested()
    {
        foreach (var use in CodeText.All)
        {
            var isName = use.Text.Length > 0 && !use.Text.Contains('(');
            if (isName && Array.Exists(_soundMembers, a => use.Member.Contains(a, StringComparison.Ordinal)))
                yield return (use.Text, use.Place);
        }
        foreach (var file in Directory.EnumerateFiles(Path.Combine(GameContent.Folder, "animations")))
        {
            var machine = Resources.Load<AnimationMachine>("Animations/" + Path.GetFileNameWithoutExtension(file))!;
            foreach (var state in machine.States)
            {
                // Operations must match exactly here, unlike the member names above. The error
                // points to the state that holds the clip.
                foreach (var call in state.Clip.Calls.Where(static c => _clipOperations.Contains(c.Operation)))
                    yield return (call.Text, SourceFiles.Line(Path.GetFileName(file), "state " + state.Name));
            }
        }
    }
}
