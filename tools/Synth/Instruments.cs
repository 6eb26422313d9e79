namespace Fernhallow.Tools;

/// <summary>What scores may ask for, by name.</summary>
public static class Instruments
{
    private static readonly Dictionary<string, Instrument> _all = new()
    {
        ["guitar"] = Strings.Of(0.28, 3.4),
        ["harp"] = Strings.Of(0.5, 4.5),
        ["kalimba"] = Struck.Of(0.002, 0.12, new(1, 1, 3.4), new(2, 0.1, 6), new(3.01, 0.05, 9), new(5.6, 0.13, 17)),
        ["marimba"] = Struck.Of(0.002, 0.2, new(1, 1, 6), new(3.98, 0.24, 20), new(9.3, 0.05, 45)),
        ["box"] = Struck.Of(0.0015, 0, new(1, 1, 2.4), new(2, 0.16, 4), new(3.01, 0.2, 7), new(6.2, 0.06, 14)),
        ["bell"] = Struck.Of(0.003, 0, new(1, 1, 2), new(2.76, 0.24, 4), new(5.4, 0.08, 7)),
        ["bass"] = Struck.Of(0.006, 0.05, new(1, 1, 2.4), new(2, 0.34, 4), new(3, 0.1, 8)),
        ["block"] = Struck.Of(0.001, 0.25, new(1, 1, 38), new(1.48, 0.5, 50), new(2.7, 0.25, 70)),
        ["log"] = Struck.Of(0.0015, 0.9, new(1, 1, 26), new(1.9, 0.5, 36), new(3.3, 0.2, 60)),
        ["flute"] = Winds.Flute,
        ["pad"] = Winds.Pad,
        ["pop"] = Winds.Glide(0.45, 0.06, 26),
        ["drop"] = Winds.Glide(1.7, 0.09, 16),
        ["drum"] = Winds.Glide(2.2, 0.06, 13),
        ["puff"] = Noises.Puff,
        ["shaker"] = Noises.Shaker,
        ["rustle"] = Noises.Rustle,
        ["wind"] = Noises.Wind,
        ["crackle"] = Noises.Crackle,
        ["bird"] = Nature.Bird,
        ["tit"] = Nature.Tit,
        ["cricket"] = Nature.Cricket,
        ["brook"] = Nature.Brook,
        ["bee"] = Nature.Bee,
    };

    public static bool Knows(string name) => _all.ContainsKey(name);

    public static void Play(string name, Span<double> into, Tone tone) => _all[name](into, tone);
}
