namespace Fernhallow.Tests;

/// <summary>
/// Checks that neighbours who speak in the same dialogue sound different, either by the pitch of their voices or by their speed.
/// </summary>
public sealed class SpeakerVoices : IContentCheck
{
    private const float MinPitchDistance = 3; // in semitones
    private const float MaxPaceRatio = 0.8f;

    public IEnumerable<string> FindErrors()
    {
        foreach (var talk in FlowchartAssetRecord.GetFlowcharts())
        {
            var speakers = ((IEnumerable<Flowchart>)[talk, .. talk.ChildFlowcharts]).SelectMany(static f => f.Blocks)
                .SelectMany(static b => b.Commands).OfType<ZeltSay>().Select(static s => s.Character).Distinct()
                .Where(static name => name.Length > 0 && name != ZeltSay.Narrator).Select(Speakers.Find).OfType<ZeltCharacter>().ToArray();
            foreach (var (one, other) in speakers.SelectMany((a, i) => speakers.Skip(i + 1).Select(b => (a, b))))
            {
                var (first, second) = (one.VoiceProfile.Pace.Average(), other.VoiceProfile.Pace.Average());
                if (Math.Min(first, second) > Math.Max(first, second) * MaxPaceRatio
                    && Math.Abs(one.VoiceProfile.Register - other.VoiceProfile.Register) < MinPitchDistance)
                    yield return $"{talk.Owner.Name}.json: {one.NameText} and {other.NameText} sound alike";
            }
        }
    }
}
