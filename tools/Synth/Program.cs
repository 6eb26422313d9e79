using System.Collections.Concurrent;
using System.Diagnostics;
using System.Security.Cryptography;
using System.Text;
using Fernhallow.Tools;

// Synth SCORE_FOLDER OUTPUT_FOLDER: plays the scores that have changed into sound files, and lists all sounds for the game.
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
foreach (var old in Directory.GetFiles(args[1])
    .Where(f => Path.GetFileName(f) != "sounds.tsv" && !scores.Exists(s => s.File == Path.GetFileName(f)))) File.Delete(old);
var program = SHA256.HashData(File.ReadAllBytes(typeof(Player).Assembly.Location));
var played = new ConcurrentBag<Score>();
Parallel.ForEach(scores.OrderByDescending(static s => s.Seconds), score =>
{
    var hash = SHA256.HashData([.. program, .. Encoding.UTF8.GetBytes(string.Join('\n', score.Lines))]);
    var file = Path.Combine(args[1], score.File);
    if (score.IsMono ? WaveFile.IsMadeFrom(file, hash) : VorbisFile.IsMadeFrom(file, hash))
    {
        PlayedSounds.Ask(hash);
        return;
    }
    if (PlayedSounds.TryBring(hash, file)) return;
    var sound = Player.Play(score);
    if (score.IsMono) WaveFile.Write(file, sound[0], score.Rate, hash);
    else VorbisFile.Write(file, sound, score.Rate, score.Loops, hash);
    PlayedSounds.Keep(hash, file);
    played.Add(score);
});

PlayedSounds.Tidy();
File.WriteAllLines(Path.Combine(args[1], "sounds.tsv"), SoundList.Of(scores));
Console.WriteLine($"{scores.Count} sounds, {played.Count} played anew in {Stopwatch.GetElapsedTime(began).TotalSeconds:0.0} s");
return 0;
