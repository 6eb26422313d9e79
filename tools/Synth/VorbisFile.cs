using System.Globalization;
using OggVorbisEncoder;

namespace Fernhallow.Tools;

/// <summary>
/// Writes stereo sounds as Ogg Vorbis files. Each file has extra samples before and after the sound, because the codec distorts the edges:
/// silence, or the samples that continue a loop. The tags LOOPSTART and LOOPLENGTH tell the game which part to play. Another tag contains
/// the hash of the score.
/// </summary>
public static class VorbisFile
{
    private const float Quality = 0.35f;
    private const int BlockSize = 4096;
    private const int EncoderDelay = 1024; // the encoder drops half of its first block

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
                WritePackets(state, pages, stream);
            }
            state.WriteEndOfStream();
            WritePackets(state, pages, stream);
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

    /// <summary>
    /// Whether the file ends with a complete page that is marked as the last one. A page consists of 27 bytes, a list of lengths, and parts
    /// with these lengths.
    /// </summary>
    private static bool IsComplete(ReadOnlySpan<byte> file)
    {
        var page = file[file.LastIndexOf("OggS"u8)..];
        if (page.Length < 27 || (page[5] & 4) == 0 || page.Length < 27 + page[26]) return false;
        var length = 27 + page[26];
        foreach (var part in page[27..length]) length += part;
        return page.Length == length;
    }

    private static void WritePackets(ProcessingState state, OggStream pages, Stream into)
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
