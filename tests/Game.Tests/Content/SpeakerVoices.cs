namespace Fernhallow.Tests;

/// <summary>Neighbours who talk with each other are told apart with closed eyes: by their tone, or by how fast they speak.</summary>
public sealed class SpeakerVoices : IContentCheck
{
    private const float Apart = 3; // half tones
    private const float Slower = 0.8f;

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
                if (Math.Min(first, second) > Math.Max(first, second) * Slower
                    && Math.Abs(one.VoiceProfile.Register - other.VoiceProfile.Register) < Apart)
                    yield return $"{talk.Owner.Name}.json: {one.NameText} and {other.NameText} sound alike";
            }
        }
    }
}
