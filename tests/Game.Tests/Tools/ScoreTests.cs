/*
 * Feeds short scores, written as lines of text, through ScoreReader and compares the notes, errors
 * and files that come out. Read puts the lines into one temporary file, which each call
 * overwrites, and returns the parsed scores. Some tests go on from there: RenderSamples turns a
 * score into sound, SoundList makes the table of sounds, and ScoreQueue hands scores out within a
 * memory budget.
 */
using Fernhallow.Tools;

namespace Fernhallow.Tests;

public sealed class ScoreTests : IDisposable
{
    private readonly string _file = Path.GetTempFileName();

    public void Dispose() => File.Delete(_file);

    private IReadOnlyList<Score> Read(List<string> errors, params string[] lines)
    {
        File.WriteAllLines(_file, lines);
        return ScoreReader.Read(_file, errors);
    }

    /// <summary>
    /// The samples are copied before the rendered sound is disposed. Single also demands that the
    /// score gives exactly one.
    /// </summary>
    private static double[] RenderSamples(Score score)
    {
        using var only = ScoreRenderer.Play(score).Single();
        return only.GetSpan().ToArray();
    }

    [Fact]
    public void Every_error_in_a_score_is_reported_with_its_line()
    {
        var errors = new List<string>();
        Read(errors, "c4:1", "sound Tune", "bar 4", "voice fiddle 1",
            "voice bass loud", "voice bass 1", "c4:1 h4", "@chorus", "[c4 e4", "c4:2 |", "sound Silence", "voice bass 1");
        Assert.Equal(
        [
            "(1): error: the first line has to name a sound",
            "(4): error: there is no instrument \"fiddle\"",
            "(5): error: \"loud\" is no number",
            "(7): error: \"h4\" is no tone",
            "(8): error: there is no phrase \"chorus\"",
            "(9): error: the chord \"[c4\" has no end",
            "(10): error: the bar line at beat 3 isn't at the end of a bar",
            "(11): error: \"Silence\" has no notes",
        ], errors.Select(f => f.Replace(_file, "")));
    }

    [Fact]
    public void Phrases_can_be_repeated_and_transposed_and_the_notes_of_a_chord_start_together()
    {
        var errors = new List<string>();
        // The phrase lasts 1.5 beats with its rest, so its repetition starts at 1.5 and the
        // transposed one at 3, twelve semitones higher: 880 instead of 440. "at 8" leaves a gap,
        // and the chord of 2 beats brings the length to 10.
        var score = Read(errors, "phrase step a4:1 .:0.5", "sound Tune", "voice bass 1", "@step*2 @step+12", "at 8", "[a3 a4]:2").Single();
        Assert.Empty(errors);
        Assert.Equal([(0, 440), (1.5, 440), (3, 880), (8, 220), (8, 440)],
            score.Voices[0].Notes.Select(static n => (n.Start, Math.Round(n.Frequency))));
        Assert.Equal(10, score.Beats);
    }

    [Fact]
    public void A_further_recording_of_a_sound_repeats_the_notes_or_has_notes_of_its_own()
    {
        // The first "take" has no voice and so repeats c3, about 131 Hz, while the second brings
        // its own e3, about 165 Hz. "rest 2" holds for all three recordings.
        var takes = Read([], "sound Knock", "rest 2", "voice log 1", "c3:0.2", "take", "take", "voice log 1", "e3:0.2", "sound Ring",
            "voice bell 1", "c5:1");
        Assert.Equal(["Knock.wav", "Knock_2.wav", "Knock_3.wav", "Ring.wav"], takes.Select(static t => t.File));
        Assert.Equal([131, 131, 165], takes.Take(3).Select(static t => (int)Math.Round(t.Voices.Single().Notes.Single().Frequency)));
        Assert.All(takes.Take(3), static t => Assert.Equal(2, t.Cooldown));
        // The same notes still have to sound a little different in a further recording.
        Assert.NotEqual(RenderSamples(takes[0]), RenderSamples(takes[1]));
        var list = SoundList.Of(takes).ToArray();
        // A heading and one line for each sound, with further recordings in the last column of
        // their sound's line.
        Assert.Equal(3, list.Length);
        Assert.EndsWith("\tKnock_2.wav|Knock_3.wav", list[1]);
    }

    [Fact]
    public void A_sound_with_a_limit_for_recent_tones_also_gets_a_quieter_version_with_wooden_instruments()
    {
        var sounds = Read([], "sound Gem", "volume 0.4", "rings 5", "voice box 0.6", "a5:1 d6", "voice puff 0.3", "c5:1", "take",
            "sound Step", "voice log 1", "c3:1");
        // The wooden versions come after all the scores that were written, one for each recording
        // of Gem. Step has no "rings" and gets none.
        Assert.Equal(["Gem.wav", "Gem_2.wav", "Step.wav", "Knock_Gem.wav", "Knock_Gem_2.wav"], sounds.Select(static s => s.File));
        Assert.Equal([5, 5, 0, 0, 0], sounds.Select(static s => s.RecentTonesLimit));
        // The box has become a log, but the puff stays as it was.
        Assert.Equal(["log", "puff"], sounds[3].Voices.Select(static v => v.Instrument));
        Assert.Equal(sounds[0].Voices[0].Notes, sounds[3].Voices[0].Notes);
        Assert.InRange(sounds[3].Volume, 0.1, 0.3);
    }

    [Theory]
    [InlineData("c4 d4 e4 f4 g4 a4 b4", "0 2 x -2")] // a whole scale fits few other keys
    [InlineData("c4 d4 e4 g4 a4", "0 2 0 -2")]
    [InlineData("d4 a3", "0 0 0 0")]
    public void A_melodic_effect_gets_the_smallest_shift_into_each_key(string notes, string shiftsInCAndDAndFAndBFlat)
    {
        // The drum's c#2 must not count, or "d4 a3" would not fit C without a shift. Rustle has no
        // melodic instrument and Wood has a key of its own, so neither gets shifts.
        var sounds = Read([], "sound Effect", "voice harp 1", notes, "voice drum 1", "c#2", "sound Rustle", "voice rustle 1", "c5",
            "sound Wood", "group MUSIC", "key 2", "voice bass 1", "a2 b2 c3 d3 e3 f3 g3 g#3:0.5");
        var columns = SoundList.Of(sounds).Select(static l => l.Split('\t')).ToArray();
        string Cell(int line, string column) => columns[line][Array.IndexOf(columns[0], column)];
        var shifts = Cell(1, "shifts").Split('|');
        // The place in the list is the key in semitones above C, hence 2 for D, 5 for F and 10 for
        // B flat. An x means that no shift was found: the whole scale of C would have to move by 5
        // to fit F.
        Assert.Equal(12, shifts.Length);
        Assert.Equal(shiftsInCAndDAndFAndBFlat, $"{shifts[0]} {shifts[2]} {shifts[5]} {shifts[10]}");
        Assert.Equal(("-1", "-1", "2"), (Cell(1, "key"), Cell(2, "key"), Cell(3, "key")));
        Assert.Equal(("", ""), (Cell(2, "shifts"), Cell(3, "shifts")));
    }

    [Fact]
    public async Task Long_pieces_of_music_wait_for_free_memory_while_short_ones_are_rendered()
    {
        string[] Lasting(string name, int beats) => [$"sound {name}", "tempo 60", "voice bass 1", $"c3:{beats}"];
        var scores = Read([], [.. Lasting("Short", 1), .. Lasting("Long", 90), .. Lasting("Longer", 100), .. Lasting("Longest", 300)]);
        // Room for one and a half times Longer: Short fits beside it, but Long, with 90 beats to
        // its 100, has to wait until Longer is marked as played.
        var queue = new ScoreQueue(scores, scores.Single(static s => s.Name == "Longer").MemoryBytes * 3 / 2);
        var played = new List<string>();
        Score Next()
        {
            var next = queue.Next()!;
            played.Add(next.Name);
            return next;
        }
        queue.MarkWritten(Next()); // needs more than the available memory, and is therefore rendered alone
        var longer = Next();
        Next();
        var waiting = Task.Run(Next);
        // Next blocks its thread while nothing fits, so it runs as a task, which must still be
        // waiting after a tenth of a second.
        Assert.NotSame(waiting, await Task.WhenAny(waiting, Task.Delay(100)));
        queue.MarkPlayed(longer);
        await waiting.WaitAsync(TimeSpan.FromSeconds(10));
        Assert.Equal(["Longest", "Longer", "Short", "Long"], played);
        Assert.Null(queue.Next());
    }

    /// <summary>
    /// The tone still rings at the end of the loop. If it were cut off there, the samples would jump much further than a low tone ever
    /// moves from one sample to the next.
    /// </summary>
    [Fact]
    public void The_end_of_a_loop_continues_smoothly_at_its_beginning()
    {
        var samples = RenderSamples(Read([], "sound Ring", "loop", "room 0.5", "tempo 60", "voice bell 1", ".:0.9 a3:0.13").Single());
        var steps = samples.Zip(samples.Skip(1), static (a, b) => Math.Abs(b - a)).ToList();
        // At 60 beats a minute, 0.9 + 0.13 beats last 1.03 seconds: the ringing after the last
        // note must not lengthen a loop.
        Assert.Equal(1.03, samples.Length / 44100.0, 0.001);
        Assert.True(Math.Abs(samples[0]) + Math.Abs(samples[^1]) > 0.015, "the end is silent, so that this shows nothing");
        Assert.InRange(Math.Abs(samples[0] - samples[^1]), 0, steps.Max());
    }
}
