/*
 * Runs inside a copy of the game that stands in one situation, and makes further copies from
 * there. The first copy plays on without a tap and passes its pictures and sounds back through a
 * file, because copies don't share memory. Then each point of the grid gets its own copy, which
 * inherits these results, taps, compares and appends a line to the situation's list. Copies run
 * one after another, so each tap starts from the same untouched state.
 */
using SkiaSharp;

namespace Fernhallow.Bench;

/// <summary>Taps a grid of points, each in a separate copy of the game, and compares the results with a copy without a tap.</summary>
internal sealed class TapGrid(HeadlessGame game, string situation, string folder)
{
    private const int NearRadius = 75;
    private const int MinColorDifference = 20;

    /// <summary>Timeout for one tap. A tap may wait for another thread, but a copy of the game has only one thread.</summary>
    private const int TimeoutSeconds = 30;

    /// <summary>Numbers of the frames after the tap in which screenshots are taken.</summary>
    private static readonly int[] _capturedFrames = [8, 26];

    private readonly List<byte[]> _framesWithoutTap = [];
    private readonly HashSet<string> _soundsWithoutTap = [];

    internal void Play(int step)
    {
        game.BackgroundWorkTimeout = TimeSpan.Zero;
        game.Run(1.2f); // new windows ignore taps for a moment
        game.WriteScreenshot(Path.Combine(folder, situation + ".png"));
        ForkedProcess.Sleep(500); // a new window may save something in the background
        var file = Path.Combine(folder, situation + ".usual");
        // Without this recording there is nothing to compare with, so a failure is written as the
        // only result and no point is tapped.
        if (ForkedProcess.Await(ForkedProcess.Start(() => RecordWithoutTap(file), TimeoutSeconds)) is { Length: > 0 } reason)
        {
            WriteResult(new TapResult(situation, default, "nothing tapped", 0, 0, "", reason));
            return;
        }
        using (var reader = new BinaryReader(File.OpenRead(file)))
        {
            // Must read in the order in which RecordWithoutTap writes: the pictures with four
            // bytes a pixel, the number of sounds, then their names.
            foreach (var _ in _capturedFrames) _framesWithoutTap.Add(reader.ReadBytes(1280 * 720 * 4));
            for (var count = reader.ReadInt32(); count > 0; count--) _soundsWithoutTap.Add(reader.ReadString());
        }
        File.Delete(file);
        var places = new List<Vector2>();
        for (var y = step / 2; y < 720; y += step)
        {
            // Moves every second row by half a step. With a step of 64, the row at y = 32 starts
            // at x = 32, and the row at y = 96 at x = 64.
            for (var x = step / 2 + (y / step % 2 * step / 2); x < 1280; x += step) places.Add(new Vector2(x, y));
        }
        foreach (var place in places)
        {
            // A copy that succeeds has written its own result. This process writes one only for a
            // copy that failed.
            if (ForkedProcess.Await(ForkedProcess.Start(() => WriteResult(Tap(place)), TimeoutSeconds)) is { Length: > 0 } fault)
                WriteResult(new TapResult(situation, place, ScreenProbe.Describe(place), 0, 0, "", fault));
        }
    }

    internal static void WriteResult(string folder, TapResult answer) =>
        File.AppendAllText(Path.Combine(folder, answer.Situation + ".tsv"), answer.Write() + "\n");

    private void WriteResult(TapResult answer) => WriteResult(folder, answer);

    private void RecordWithoutTap(string file)
    {
        using var writer = new BinaryWriter(File.Create(file));
        // Stands where Tap calls game.Tap. Both runs must advance equally, or moving figures would
        // look like an effect of the tap.
        game.Step();
        var heard = new HashSet<string>();
        // The set of sounds fills only while the pictures are enumerated, so its count can't be
        // written before them.
        foreach (var picture in CaptureFrames(heard)) writer.Write(picture);
        writer.Write(heard.Count);
        foreach (var sound in heard) writer.Write(sound);
    }

    private IEnumerable<byte[]> CaptureFrames(HashSet<string> heard)
    {
        var frame = 0;
        foreach (var moment in _capturedFrames)
        {
            // The counter continues between pictures: 8 steps to the first, then 18 more to frame
            // 26.
            for (; frame < moment; frame++)
            {
                game.Step();
                foreach (var source in Sounds.Playing) heard.Add(source.Clip?.Name ?? "");
            }
            using var picture = game.TakeScreenshot();
            using var pixels = SKBitmap.FromImage(picture);
            yield return pixels.Bytes;
        }
    }

    private TapResult Tap(Vector2 at)
    {
        // Both names are taken before the tap, which may close or move what was there.
        var (seen, taker) = (ScreenProbe.Describe(at), ScreenProbe.DescribeTapTarget(at));
        game.Tap(at);
        var (near, far) = (0, 0);
        var heard = new HashSet<string>();
        foreach (var (picture, untouched) in CaptureFrames(heard).Zip(_framesWithoutTap))
        {
            var (n, f) = Compare(picture, untouched, at);
            (near, far) = (Math.Max(near, n), Math.Max(far, f));
        }
        heard.ExceptWith(_soundsWithoutTap);
        var answer = new TapResult(situation, at, seen, near, far, string.Join(' ', heard));
        return answer.IsLost ? answer with { Seen = $"{seen}, taken by {taker}" } : answer;
    }

    private static (int Near, int Far) Compare(byte[] a, byte[] b, Vector2 at)
    {
        var (near, far) = (0, 0);
        for (var i = 0; i < a.Length; i += 4)
        {
            // Adds the differences of three colour bytes and ignores the fourth. Differences of 7,
            // 7 and 5 make 19 and are ignored.
            if (Math.Abs(a[i] - b[i]) + Math.Abs(a[i + 1] - b[i + 1]) + Math.Abs(a[i + 2] - b[i + 2]) < MinColorDifference) continue;
            far++;
            // Pictures start at the top row, but y counts from the bottom, so the first pixel is
            // (0, 719).
            var (x, y) = (i / 4 % 1280, 719 - i / 4 / 1280);
            if (Math.Abs(x - at.X) < NearRadius && Math.Abs(y - at.Y) < NearRadius) near++;
        }
        return (near, far);
    }
}
