using System.Globalization;
using OggVorbisEncoder;

namespace Fernhallow.Tools;

/// <summary>
/// Stereo files in Ogg Vorbis. Something stands before each sound and after it: silence, or for a loop some of its end and of its
/// beginning, so that no edge is heard where it begins again. LOOPSTART and LOOPLENGTH tell the player what to leave out. Another comment
/// keeps the hash of what the file was made from.
/// </summary>
public static class VorbisFile
{
    private const float Quality = 0.35f;
    private const int BlockSize = 4096;
    private const int EncoderDelay = 1024; // the encoder swallows half of its first block

    public static void Write(string file, ReadOnlyMemory<float>[] channels, int rate, bool loops, byte[] madeFrom)
    {
        var length = channels[0].Length;
        const int before = ScoreRenderer.LoopMargin + EncoderDelay;
        var info = VorbisInfo.InitVariableBitRate(channels.Length, rate, Quality);
        var comments = new Comments();
        comments.AddTag("MADEFROM", Convert.ToHexString(madeFrom));
        comments.AddTag("LOOPSTART", ScoreRenderer.LoopMargin.ToString(CultureInfo.InvariantCulture));
        comments.AddTag("LOOPLENGTH", length.ToString(CultureInfo.InvariantCulture));
        var pages = new OggStream(1);
        pages.PacketIn(HeaderPacketBuilder.BuildInfoPacket(info));
        pages.PacketIn(HeaderPacketBuilder.BuildCommentsPacket(comments));
        pages.PacketIn(HeaderPacketBuilder.BuildBooksPacket(info));
        BuildOutput.Write(file, stream =>
        {
            Flush(pages, stream, true);
            var state = ProcessingState.Create(info);
            var part = Array.ConvertAll(channels, static _ => new float[BlockSize]);
            for (int at = -before, end = length + ScoreRenderer.LoopMargin; at < end; at += BlockSize)
            {
                var count = Math.Min(BlockSize, end - at);
                foreach (var (channel, samples) in channels.Zip(part))
                {
                    var sound = channel.Span;
                    for (var i = 0; i < count; i++)
                        samples[i] = loops || at + i >= 0 && at + i < length ? sound[((at + i) % length + length) % length] : 0;
                }
                state.WriteData(part, count);
                Take(state, pages, stream);
            }
            state.WriteEndOfStream();
            Take(state, pages, stream);
            Flush(pages, stream, true);
        });
    }

    public static bool IsMadeFrom(string file, byte[] hash)
    {
        if (!File.Exists(file)) return false;
        var all = File.ReadAllBytes(file).AsSpan();
        return all[..Math.Min(all.Length, 512)].IndexOf(System.Text.Encoding.ASCII.GetBytes(Convert.ToHexString(hash))) >= 0
            && IsComplete(all);
    }

    /// <summary>Whether the last page says so, and is there itself: a head of 27 bytes, the lengths of its parts, and those.</summary>
    private static bool IsComplete(ReadOnlySpan<byte> file)
    {
        var page = file[file.LastIndexOf("OggS"u8)..];
        if (page.Length < 27 || (page[5] & 4) == 0 || page.Length < 27 + page[26]) return false;
        var length = 27 + page[26];
        foreach (var part in page[27..length]) length += part;
        return page.Length == length;
    }

    private static void Take(ProcessingState state, OggStream pages, Stream into)
    {
        while (!pages.Finished && state.PacketOut(out var packet))
        {
            pages.PacketIn(packet);
            Flush(pages, into, false);
        }
    }

    private static void Flush(OggStream pages, Stream into, bool all)
    {
        while (pages.PageOut(out var page, all))
        {
            into.Write(page.Header);
            into.Write(page.Body);
        }
    }
}
