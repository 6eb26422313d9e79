using Fernhallow.Framework;
using Fernhallow.Presentation;
using Fernhallow.Village;

namespace Fernhallow.Game.Tests;

/// <summary>Every sound that is asked for is there, and every sound is asked for, or says which feature it waits for.</summary>
public sealed class SoundNames : IContentCheck
{
    private static readonly string[] _askers = ["PlaySound", "PlaySFX", "PlayMusic", "PlayAdaptive", "PlayInstead", "soundName", "SoundName", "openSFX", "closeSFX"];

    public IEnumerable<string> Faults()
    {
        foreach (var use in CodeText.All)
        {
            var isName = Array.Exists(_askers, a => use.Member.Contains(a, StringComparison.Ordinal)) && use.Text.Length > 0 && !use.Text.Contains('(');
            if (isName && use.Member != "PlayInstead" && AudioDatabase.GetAudioByAudioName(use.Text) == null) yield return $"{use.Place}: there is no sound \"{use.Text}\"";
        }
        foreach (var building in AssetReferencesManager.Instance.GetAssetsByType<BuildingData>())
        {
            foreach (var sound in building.Sounds.Where(static s => AudioDatabase.GetAudioByAudioName(s) == null)) yield return $"\"{building.ID}\": there is no sound \"{sound}\"";
        }
        var named = CodeText.All.Select(static t => t.Text).ToHashSet(StringComparer.OrdinalIgnoreCase);
        var written = string.Join('\n', Directory.EnumerateFiles(GameContent.Folder, "*", SearchOption.AllDirectories)
            .Where(static f => Path.GetExtension(f) is ".csv" or ".json" or ".txt").Select(File.ReadAllText));
        foreach (var sound in AudioDatabase.GetAllAudios())
        {
            var isAsked = named.Contains(sound.DataName) || written.Contains(sound.DataName, StringComparison.OrdinalIgnoreCase);
            if (!isAsked && sound.WaitsFor.Length == 0) yield return $"nothing plays the sound \"{sound.DataName}\"; its score can say what it \"waits\" for";
            if (isAsked && sound.WaitsFor.Length > 0) yield return $"the sound \"{sound.DataName}\" waits no more for {sound.WaitsFor}";
        }
    }
}
