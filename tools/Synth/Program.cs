using System.Collections.Concurrent;
using System.Diagnostics;
using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using Fernhallow.Tools;

// Synth SCORE_FOLDER OUTPUT_FOLDER: plays the scores that have changed into WAV files, and lists all sounds for the game.
if (args.Length != 2)
{
    Console.Error.WriteLine("usage: Synth SCORE_FOLDER OUTPUT_FOLDER");
    return 2;
}
var began = Stopwatch.GetTimestamp();
var faults = new List<string>();
var scores = Directory.GetFiles(args[0], "*.txt").Order(StringComparer.Ordinal).SelectMany(f => ScoreReader.Read(f, faults)).ToList();
foreach (var same in scores.GroupBy(static s => s.File, StringComparer.OrdinalIgnoreCase))
{
    faults.AddRange(same.Skip(1).Select(s => $"{s.Place}: error: there is a sound \"{s.Name}\" already, at {same.First().Place}"));
}
foreach (var fault in faults) Console.Error.WriteLine(fault);
if (faults.Count > 0) return 1;

Directory.CreateDirectory(args[1]);
foreach (var old in Directory.GetFiles(args[1], "*.wav").Where(f => !scores.Exists(s => s.File == Path.GetFileName(f)))) File.Delete(old);
var program = SHA256.HashData(File.ReadAllBytes(typeof(Player).Assembly.Location));
var played = new ConcurrentBag<Score>();
Parallel.ForEach(scores.OrderByDescending(static s => s.Beats / s.Tempo), score =>
{
    var hash = SHA256.HashData([.. program, .. Encoding.UTF8.GetBytes(string.Join('\n', score.Lines))]);
    var file = Path.Combine(args[1], score.File);
    if (WaveFile.IsMadeFrom(file, hash)) return;
    WaveFile.Write(file, Player.Play(score), score.Rate, hash);
    played.Add(score);
});

string[] head = ["name", "folder", "file", "group", "volume", "loop", "spatialBlend", "minDistance", "maxDistance", "startTime", "decrement", "delay", "fadeExit"];
File.WriteAllLines(Path.Combine(args[1], "sounds.tsv"),
[
    string.Join('\t', head),
    .. scores.Select(static s => string.Create(CultureInfo.InvariantCulture,
        $"{s.Name}\t{s.Folder}\t{s.File}\t{s.Group}\t{s.Volume}\t{(s.Loops ? 1 : 0)}\t{(s.Space > 0 ? 1 : 0)}\t{(s.Space > 0 ? s.Space / 4 : 1)}\t{(s.Space > 0 ? s.Space : 500)}\t0\t0.1\t0.08\t{(s.Loops ? 1 : 0)}")),
]);
Console.WriteLine($"{scores.Count} sounds, {played.Count} played anew in {Stopwatch.GetElapsedTime(began).TotalSeconds:0.0} s");
return 0;
