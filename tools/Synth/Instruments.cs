/*
 * Maps the names used in scores to the code that renders their tones. _all holds a delegate and a
 * position for each name, and _stereo marks the names that need a separate rendering for each ear.
 * A name has to be checked with Knows first, since PanOf and Play throw on an unknown one. Nothing
 * here applies the position to the sound, so that is left to the caller.
 */
namespace Fernhallow.Tools;

/// <summary>All instruments that scores can use, by name. Each has a usual position between the left and the right speaker.</summary>
public static class Instruments
{
    /// <summary>
    /// Filled once, before the first lookup; after that, all tones of an instrument share its
    /// delegate. Some delegates come from a factory, so guitar and ukulele differ only in the
    /// arguments of PluckedStrings.Create and in their position. Others, such as Nature.Bird, are
    /// used as they are. Names are case-sensitive: "Guitar" is unknown. A new instrument needs an
    /// entry here, and one in _stereo too if it is to sound from all sides.
    /// </summary>
    private static readonly Dictionary<string, (Instrument Play, double Pan)> _all = new()
    {
        ["guitar"] = (PluckedStrings.Create(0.28, 3.4), -0.35),
        ["ukulele"] = (PluckedStrings.Create(0.34, 1.5), -0.4),
        ["harp"] = (PluckedStrings.Create(0.5, 4.5), -0.25),
        ["pluck"] = (PluckedStrings.Create(0.14, 0.55), -0.2),
        ["piano"] = (StruckInstruments.CreateDamped(0.0015, 0.1, 7, StruckInstruments.PianoPartials(24)), -0.08),
        ["kalimba"] = (StruckInstruments.Create(0.002, 0.12, new(1, 1, 3.4), new(2, 0.1, 6), new(3.01, 0.05, 9), new(5.6, 0.13, 17),
            new(9.7, 0.05, 60), new(14.3, 0.04, 90)), 0.2),
        ["marimba"] = (StruckInstruments.Create(0.002, 0.2, new(1, 1, 6), new(3.98, 0.24, 20), new(9.3, 0.05, 45)), 0.3),
        ["celesta"] = (StruckInstruments.Create(0.0025, 0.04, new(1, 1, 2.8), new(2.01, 0.09, 5), new(3.98, 0.16, 9), new(6.9, 0.04, 16),
            new(10.3, 0.03, 50)), 0.4),
        ["box"] = (StruckInstruments.Create(0.0015, 0, new(1, 1, 2.4), new(2, 0.16, 4), new(3.01, 0.2, 7), new(6.2, 0.06, 14),
            new(9.4, 0.05, 40), new(13.1, 0.03, 70)), 0.15),
        ["bell"] = (StruckInstruments.Create(0.003, 0, new(1, 1, 2), new(2.76, 0.24, 4), new(5.4, 0.08, 7)), 0.5),
        ["bass"] = (StruckInstruments.CreateDamped(0.006, 0.05, 9, new(1, 1, 2.4), new(2, 0.34, 4), new(3, 0.1, 8)), 0.05),
        ["glass"] = (StruckInstruments.Create(0.001, 0.05, new(1, 1, 9), new(2.32, 0.6, 13), new(4.25, 0.35, 20), new(6.6, 0.2, 30)), 0),
        ["block"] = (StruckInstruments.Create(0.001, 0.25, new(1, 1, 38), new(1.48, 0.5, 50), new(2.7, 0.25, 70)), -0.5),
        ["log"] = (StruckInstruments.Create(0.0015, 0.9, new(1, 1, 26), new(1.9, 0.5, 36), new(3.3, 0.2, 60)), 0),
        ["clarinet"] = (SustainedInstruments.Create([1, 0.06, 0.42, 0.04, 0.2, 0.03, 0.08, 0.02, 0.03], 0.06, 16, 1, 0.0025, 0.02), 0.25),
        ["strings"] = (SustainedInstruments.Create([1, 0.62, 0.42, 0.27, 0.17, 0.11, 0.07, 0.04, 0.025], 0.4, 4.5, 4, 0.003, 0), 0),
        ["hum"] = (SustainedInstruments.Create([1, 0.5, 0.16, 0.05, 0.03], 0.18, 8, 3, 0.005, 0.015), 0.1),
        ["flute"] = (WindInstruments.Flute, 0.3),
        ["pad"] = (WindInstruments.Pad, 0),
        ["pop"] = (WindInstruments.Glide(0.45, 0.06, 26), 0),
        ["drop"] = (WindInstruments.Glide(1.7, 0.09, 16), 0),
        ["drum"] = (WindInstruments.Glide(2.2, 0.06, 13), 0.05),
        ["squeak"] = (WindInstruments.Glide(0.7, 0.16, 9), 0),
        ["puff"] = (NoiseInstruments.Puff, 0),
        ["shaker"] = (NoiseInstruments.Shaker, 0.5),
        ["rustle"] = (NoiseInstruments.Rustle, 0),
        ["wind"] = (NoiseInstruments.Wind, 0),
        ["crackle"] = (NoiseInstruments.Crackle, 0),
        ["bird"] = (Nature.Bird, 0),
        ["tit"] = (Nature.Tit, 0),
        ["cricket"] = (Nature.Cricket, 0),
        ["brook"] = (Nature.Brook, 0),
        ["bee"] = (Nature.Bee, 0),
    };

    /// <summary>Instruments that sound from all sides. Their tones are rendered separately for the left and the right ear.</summary>
    private static readonly HashSet<string> _stereo = ["strings", "pad", "hum", "wind", "rustle", "brook", "crackle"];

    public static bool Knows(string name) => _all.ContainsKey(name);

    /// <summary>
    /// An unknown name gives false here instead of an exception, so this doesn't replace Knows.
    /// </summary>
    public static bool IsStereo(string name) => _stereo.Contains(name);

    /// <summary>Position of an instrument from -1 (left) to 1 (right).</summary>
    public static double PanOf(string name) => _all[name].Pan;

    /// <summary>
    /// Passes on neither the position nor an ear. A stereo instrument gets the same kind of call as
    /// the others, and the caller has to request the samples for each ear itself.
    /// </summary>
    public static void Play(string name, Span<double> into, Tone tone) => _all[name].Play(into, tone);
}
