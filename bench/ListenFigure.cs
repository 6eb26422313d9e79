using System.Diagnostics;

namespace Fernhallow.Bench;

/// <summary>Half an hour with all neighbours, into the evening, heard by nobody and drawn as a picture.</summary>
public sealed class ListenFigure : IFigure
{
    private const int Seconds = 1800;
    private const string Picture = "artifacts/heard.png";

    public string Name => "listen";
    public string Goal => "no silence over a second, peak under 1, no click; mixing under 2 % of the time";

    public string Measure()
    {
        using var mixer = new Mixer(live: false);
        using var game = Enter(mixer);
        var drawing = new Spectrogram();
        var (pairs, second) = (new float[Mixer.Rate / 60 * 2], new float[Mixer.Rate]);
        var heard = new HashSet<string>();
        var (peak, silent, clicks, spent, last) = (0f, 0, 0, TimeSpan.Zero, (A: 0f, B: 0f, C: 0f));
        for (var i = 0; i < Seconds; i++)
        {
            if (i % 60 == 30 && Camera.Main is { } camera) camera.LensSize = i % 120 == 30 ? 2 : 3.3f; // looks closer every other minute
            for (var frame = 0; frame < 60; frame++)
            {
                game.Step();
                foreach (var sound in Sounds.Playing) heard.Add(sound.Clip!.Name);
                var began = Stopwatch.GetTimestamp();
                mixer.Mix(pairs);
                spent += Stopwatch.GetElapsedTime(began);
                for (var at = 0; at < pairs.Length / 2; at++)
                    second[frame * pairs.Length / 2 + at] = (pairs[at * 2] + pairs[at * 2 + 1]) / 2;
            }
            foreach (var sample in second)
            {
                peak = Math.Max(peak, Math.Abs(sample));
                // A click is a corner: the line turns at once by more than any tone of the village does.
                if (Math.Abs(last.A - 3 * last.B + 3 * last.C - sample) > 0.5f) clicks++;
                last = (last.B, last.C, sample);
            }
            if (second.Max() < 0.0005f) silent++;
            drawing.Add(second, Mixer.Rate);
        }
        Sounds.Device = Sounds.Silence;
        Directory.CreateDirectory("artifacts");
        drawing.Save(Picture);
        File.WriteAllLines(Path.ChangeExtension(Picture, ".txt"), heard.Order(StringComparer.Ordinal));
        return $"{heard.Count} sounds, {silent} s of silence, peak {peak:0.00}, {clicks} clicks, mixed in {spent.TotalSeconds / Seconds:0.0 %} of the time; {Picture}";
    }

    /// <summary>Through the first scenes, which bring the music, into a village with one house of each kind.</summary>
    private static HeadlessGame Enter(Mixer mixer)
    {
        GameSetup.Register();
        var game = new HeadlessGame("2026-05-01 17:45", width: 1280, height: 720);
        Sounds.Device = mixer;
        FullVillage.Enter(game);
        return game;
    }
}
