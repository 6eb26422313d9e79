using System.Security.Cryptography;
using System.Text;
using Fernhallow.Tools;

// Synth SCORE_FOLDER OUTPUT_FOLDER CACHE_FILE: plays all scores that have changed into WAV files, and lists them for the game.
if (args is not [var scoreFolder, var output, var cache])
{
    Console.Error.WriteLine("usage: Synth SCORE_FOLDER OUTPUT_FOLDER CACHE_FILE");
    return 2;
}
var scores = new Dictionary<string, Score>(StringComparer.OrdinalIgnoreCase);
try
{
    foreach (var file in Directory.GetFiles(scoreFolder, "*.txt").Order(StringComparer.Ordinal))
    {
        foreach (var score in Score.Read(file))
        {
            if (!score.Voices.Exists(static v => v.Notes.Count > 0)) throw new FormatException($"{file}({score.Line}): error: \"{score.Name}\" has no notes");
            if (!scores.TryAdd(score.File, score)) throw new FormatException($"{file}({score.Line}): error: there is a sound \"{score.Name}\" already");
        }
    }
}
catch (FormatException fault)
{
    Console.Error.WriteLine(fault.Message);
    return 1;
}

Directory.CreateDirectory(output);
Directory.CreateDirectory(Path.GetDirectoryName(cache)!);
var program = Convert.ToHexString(SHA256.HashData(File.ReadAllBytes(typeof(Score).Assembly.Location)));
var before = File.Exists(cache) ? File.ReadAllLines(cache).ToHashSet() : [];
var now = scores.Values.ToDictionary(static s => s, s => $"{s.File} {Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(program + s.Text)))}");
foreach (var old in Directory.GetFiles(output, "*.wav"))
{
    if (!scores.ContainsKey(Path.GetFileName(old))) File.Delete(old);
}
var changed = scores.Values.Where(s => !before.Contains(now[s]) || !File.Exists(Path.Combine(output, s.File))).OrderByDescending(static s => s.Beats / s.Tempo).ToList();
File.Delete(cache); // an interrupted run must not leave half a sound that counts as done
Parallel.ForEach(changed, score => WaveFile.Write(Path.Combine(output, score.File), Player.Play(score)));
string[] head = ["folder", "name", "file", "group", "volume", "loop", "spatialBlend", "minDistance", "maxDistance", "startTime", "decrement", "delay", "fadeExit"];
File.WriteAllLines(Path.Combine(output, "sounds.tsv"), [string.Join('\t', head), .. scores.Values.Select(static s => s.Listing)]);
File.WriteAllLines(cache, now.Values);
Console.WriteLine($"{scores.Count} sounds, {changed.Count} of them new");
return 0;
