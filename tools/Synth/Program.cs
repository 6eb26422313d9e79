using Fernhallow.Tools;

// Synth SCORE_FOLDER OUTPUT_FOLDER: plays all scores into WAV files, and lists them for the game.
if (args.Length != 2)
{
    Console.Error.WriteLine("usage: Synth SCORE_FOLDER OUTPUT_FOLDER");
    return 2;
}
Directory.CreateDirectory(args[1]);
foreach (var old in Directory.GetFiles(args[1], "*.wav")) File.Delete(old);
var scores = new List<Score>();
foreach (var file in Directory.GetFiles(args[0], "*.txt").Order(StringComparer.Ordinal))
{
    try
    {
        scores.AddRange(Score.Read(file));
    }
    catch (FormatException fault)
    {
        Console.Error.WriteLine(fault.Message);
        return 1;
    }
}
if (scores.CountBy(static s => s.File).FirstOrDefault(static f => f.Value > 1) is { Value: > 1 } twice)
{
    Console.Error.WriteLine($"{args[0]}: error: two sounds make {twice.Key}");
    return 1;
}
Parallel.ForEach(scores, score => WaveFile.Write(Path.Combine(args[1], score.File), Player.Play(score)));
string[] head = ["folder", "name", "file", "group", "volume", "loop", "spatialBlend", "minDistance", "maxDistance", "startTime", "decrement", "delay", "fadeExit"];
File.WriteAllLines(Path.Combine(args[1], "sounds.tsv"), [string.Join('\t', head), .. scores.Select(static s => s.Listing)]);
Console.WriteLine($"{scores.Count} sounds");
return 0;
