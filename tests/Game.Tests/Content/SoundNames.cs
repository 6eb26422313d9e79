using Fernhallow.Presentation;

namespace Fernhallow.Game.Tests;

/// <summary>Every sound that code names can be heard.</summary>
public sealed class SoundNames : IContentCheck
{
    public IEnumerable<string> Faults()
    {
        foreach (var use in CodeText.All)
        {
            var isName = use.Member.StartsWith("PlaySound", StringComparison.Ordinal) || use.Member.Contains("soundName", StringComparison.Ordinal) || use.Member.Contains("openSFX", StringComparison.Ordinal) || use.Member.Contains("closeSFX", StringComparison.Ordinal);
            if (isName && use.Text.Length > 0 && AudioDatabase.GetAudioByAudioName(use.Text) == null) yield return $"{use.Place}: there is no sound \"{use.Text}\"";
        }
        foreach (var sound in AudioDatabase.GetAllAudios())
        {
            if (sound.AudioClip is not { Seconds: > 0.02f }) yield return $"the sound \"{sound.DataName}\" is empty";
        }
    }
}
