using System.Collections.Concurrent;
using System.Diagnostics;
using System.Security.Cryptography;
using System.Text;
using Fernhallow.Tools;

// Synth SCORE_FOLDER OUTPUT_FOLDER: renders all changed scores to sound files, and writes the list of sounds for the game.
BuildOutput.ReportFileErrors();
if (args.Length != 2)
{
    Console.Error.WriteLine("usage: Synth SCORE_FOLDER OUTPUT_FOLDER");
    return 2;
}
var began = Stopwatch.GetTimestamp();
var errors = new List<string>();
var scores = Directory.GetFiles(args[0], "*.txt").Order(StringComparer.Ordinal).SelectMany(f => ScoreReader.Read(f, errors)).ToList();
foreach (var same in scores.GroupBy(static s => s.File, StringComparer.OrdinalIgnoreCase))
{
    errors.AddRange(same.Skip(1).Select(s => $"{s.Place}: error: there is a sound \"{s.Name}\" already, at {same.First().Place}"));
}
foreach (var message in errors) Console.Error.WriteLine(message);
if (errors.Count > 0) return 1;

using var folderLock = BuildOutput.LockFolder(args[1]);
foreach (var old in Directory.GetFiles(args[1])
    .Where(f => Path.GetFileName(f) != "sounds.tsv" && !scores.Exists(s => s.File == Path.GetFileName(f)))) File.Delete(old);
var program = SHA256.HashData(File.ReadAllBytes(typeof(ScoreRenderer).Assembly.Location));
var played = new ConcurrentBag<Score>();
// Rendering may use 350 MB for its buffers. The other programs of the build run at the same time and need memory, too.
var queue = new ScoreQueue(scores, 350 << 20);
Parallel.For(0, Environment.ProcessorCount, _ =>
{
    while (queue.Next() is { } score)
    {
        try
        {
            Make(score);
        }
        finally
        {
            queue.MarkWritten(score);
        }
    }
});

SoundCache.DeleteUnused();
BuildOutput.Write(Path.Combine(args[1], "sounds.tsv"), SoundList.Of(scores));
Console.WriteLine($"{scores.Count} sounds, {played.Count} of them rendered in {Stopwatch.GetElapsedTime(began).TotalSeconds:0.0} s");
return 0;

void Make(Score score)
{
    var hash = SHA256.HashData([.. program, .. Encoding.UTF8.GetBytes(string.Join('\n', score.Lines))]);
    var file = Path.Combine(args[1], score.File);
    if (score.IsMono ? WaveFile.IsMadeFrom(file, hash) : VorbisFile.IsMadeFrom(file, hash))
    {
        SoundCache.MarkUsed(hash);
        return;
    }
    if (SoundCache.TryRestore(hash, file)) return;
    var sound = ScoreRenderer.Play(score);
    if (score.IsMono)
    {
        using var only = sound[0];
        WaveFile.Write(file, only.GetSpan(), score.Rate, hash);
    }
    else
    {
        using var left = sound[0].ToSingle();
        using var right = sound[1].ToSingle();
        // The rendered score now needs only a third of its memory. Other scores can be rendered while its file is written.
        queue.MarkPlayed(score);
        VorbisFile.Write(file, [left.Memory, right.Memory], score.Rate, score.Loops, hash);
    }
    SoundCache.Store(hash, file);
    played.Add(score);
}
