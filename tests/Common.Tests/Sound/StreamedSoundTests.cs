/*
 * Checks that SoundClip decodes sound files correctly, loops them smoothly and copes with files
 * that are locked, cut off or corrupted. Each test writes real files into a temporary folder,
 * reads them back through SoundClip or AudioDatabase and compares lengths and samples. Decoded
 * sound holds left and right values in turn, so the expected value counts are twice the sample
 * counts. xUnit creates a new instance for each test and disposes it afterwards, so no two tests
 * share a folder.
 */
using Fernhallow.Tools;

namespace Fernhallow.Tests;

public sealed class StreamedSoundTests : IDisposable
{
    private const int Rate = 44100;

    private readonly string _folder = Directory.CreateTempSubdirectory().FullName;

    public void Dispose() => Directory.Delete(_folder, true);

    /// <summary>
    /// Rounding gives the whole number of periods: for 50021 samples, 100 * 50021 / 44100 = 113.4
    /// becomes 113, so the tone has roughly 100 Hz.
    /// </summary>
    private string Write(int length, bool loops)
    {
        var file = Path.Combine(_folder, "tone.ogg");
        // The length holds a whole number of periods. So the loop is only smooth if the file is read to its last sample.
        var tone = Enumerable.Range(0, length)
            .Select(i => 0.5f * (float)Math.Sin(Math.Tau * Math.Round(100.0 * length / Rate) * i / length)).ToArray();
        VorbisFile.Write(file, [tone, tone], Rate, loops, new byte[32]);
        return file;
    }

    [Fact]
    public void A_sound_file_is_read_to_its_last_sample_and_loops_without_a_click()
    {
        const int length = 50021;
        var clip = SoundClip.FromFile(Write(length, loops: true));
        Assert.Equal(length / (float)Rate, clip.Seconds, 0.0001f);
        var pairs = clip.ReadAll();
        Assert.Equal(length, pairs.Length / 2);
        Assert.Equal(0, pairs[0], 0.01f);
        var twice = clip.ReadAll(clip.Seconds);
        // neighbouring samples of the tone itself differ by up to 0.0071
        Assert.InRange(Enumerable.Range(0, twice.Length / 2 - 1).Max(i => Math.Abs(twice[i * 2 + 2] - twice[i * 2])), 0, 0.0085f);
    }

    /// <summary>
    /// Decodes claps that alternate between left and right, with silence in between. Such a file has short and long blocks, and spectra
    /// that are stored in pairs or are empty.
    /// </summary>
    [Fact]
    public void The_decoded_samples_equal_those_of_another_decoder()
    {
        var random = new Random(5);
        // A side is silent in every third stretch of 9000 samples: side 0 in the first, side 1 in
        // the second, and in the third both are heard. Within a stretch the noise fades by the
        // factor e every 700 samples.
        double Clap(int i, int side) => i / 9000 % 3 == side ? 0 : (random.NextDouble() - 0.5) * Math.Exp(-(i % 9000) / 700.0);
        var file = Path.Combine(_folder, "claps.ogg");
        float[] Side(int side) => [.. Enumerable.Range(0, 100000).Select(i => (float)Clap(i, side))];
        VorbisFile.Write(file, [Side(0), Side(1)], Rate, loops: false, new byte[32]);
        using var reader = new NVorbis.VorbisReader(file);
        var all = new float[reader.TotalSamples * 2];
        // A single call may return fewer values than requested, so this reads on until nothing
        // more comes. The initial 1 only lets the loop start.
        for (int at = 0, got = 1; got > 0; at += got) got = reader.ReadSamples(all, at, all.Length - at);
        // The other decoder also returns the samples before LOOPSTART, which SoundClip leaves out.
        // The tag counts samples per side, hence the factor 2.
        var start = 2 * int.Parse(reader.Tags.GetTagSingle("LOOPSTART"), System.Globalization.CultureInfo.InvariantCulture);
        var decoded = SoundClip.FromFile(file).ReadAll();
        Assert.Equal(200000, decoded.Length);
        for (var i = 0; i < decoded.Length; i++) Assert.Equal(all[start + i], decoded[i], 0.00002f);
    }

    [Fact]
    public void Only_the_sound_of_a_damaged_file_is_missing()
    {
        using var game = new HeadlessGame();
        game.Expect("a sound is missing");
        Score[] scores = [new("Good", ""), new("Bad", ""), new("Last", "")];
        File.WriteAllLines(Path.Combine(_folder, "sounds.tsv"), SoundList.Of(scores));
        foreach (var score in scores) WaveFile.Write(Path.Combine(_folder, score.File), new double[500], score.Rate, new byte[32]);
        // Four bytes replace the whole file, so the list still names a sound that can't be read.
        File.WriteAllText(Path.Combine(_folder, scores[1].File), "RIFF");
        try
        {
            AudioDatabase.Register(_folder);
            Assert.Equal(["Good", "Last"], AudioDatabase.GetAllAudios().Select(static s => s.DataName));
        }
        finally
        {
            // The registered sounds are static state, so the normal content has to come back even
            // if the assertion fails.
            GameSetup.RegisterContent();
        }
    }

    [Theory]
    [InlineData(".ogg")]
    [InlineData(".wav")]
    public void A_sound_file_that_another_program_has_locked_is_loaded_later(string kind)
    {
        var file = Write(50000, loops: false);
        if (kind == ".wav") WaveFile.Write(file = Path.ChangeExtension(file, kind), new double[50000], Rate, new byte[32]);
        SoundClip clip;
        using (new FileStream(file, FileMode.Open, FileAccess.ReadWrite, FileShare.None))
        {
            // A locked file must not throw here. The clip reports 0 seconds, and the same object
            // must find its real length once the lock is gone.
            clip = SoundClip.FromFile(file);
            Assert.Equal(0, clip.Seconds);
        }
        Assert.Equal(50000 / (float)Rate, clip.Seconds, 0.0001f);
        Assert.Equal(100000, clip.ReadAll().Length);
    }

    [Fact]
    public void A_truncated_sound_file_is_played_in_part_or_rejected()
    {
        var file = Write(200000, loops: false);
        var whole = File.ReadAllBytes(file);
        // The whole file would give 400000 values, so the upper limit of 399998 demands that at
        // least one pair is missing.
        File.WriteAllBytes(file, whole[..(whole.Length * 7 / 8)]);
        Assert.InRange(SoundClip.FromFile(file).ReadAll().Length, 100000, 399998);
        var damaged = whole.ToArray();
        // One flipped bit is enough, because each Ogg page carries a checksum.
        damaged[whole.Length / 2] ^= 1;
        File.WriteAllBytes(file, damaged);
        using (var game = new HeadlessGame())
        {
            game.Expect("a page is damaged");
            Assert.InRange(SoundClip.FromFile(file).ReadAll().Length, 0, 300000);
        }
        // The first 100 bytes end within the Vorbis headers, so there is nothing to play and the
        // file is rejected at once.
        File.WriteAllBytes(file, whole[..100]);
        Assert.Throws<FormatException>(() => SoundClip.FromFile(file));
        File.WriteAllText(Path.Combine(_folder, "text.wav"), "hello");
        Assert.Throws<FormatException>(() => SoundClip.FromFile(Path.Combine(_folder, "text.wav")));
    }
}
