/*
 * Checks which words of a line of dialogue have a sound, and how high and how loud they are.
 * Speech.ReadWords takes a line and a VoiceProfile and returns the heard words, each with its
 * position At, its Tone and its Share. The tests compare these values directly, so no sound has to
 * be played and no state is shared between them.
 */
namespace Fernhallow.Tests;

public class SpeechTests
{
    [Theory]
    [InlineData("I think it is a lovely evening.", "think evening.")]
    [InlineData("Go on.", "on.")]
    [InlineData("Marvellous! Everything is finished, and nobody noticed it.", "Marvellous! Everything finished, nobody it.")]
    [InlineData("¿Vienes conmigo al río? ¡Claro! Ya voy.", "conmigo río? Claro! voy.")]
    [InlineData("…", "")]
    [InlineData("今日はとてもいい天気ですね。川へ行きましょう。", "天気です ましょう")]
    public void Only_long_words_and_the_last_word_of_a_sentence_have_a_sound(string line, string heard)
    {
        var words = Speech.ReadWords(line, 0, 45, VoiceProfile.Parse("", "c4", "5", "0"));
        Assert.Equal(heard, string.Join(' ', words.Select(w => line[w.At..End(w.At)])));

        // A heard word gives only its start, so its end is searched here: the next space or the
        // end of the line. Japanese characters lie above U+3000 and have no spaces between words,
        // so four characters are taken, or fewer at the end of the line.
        int End(int at)
        {
            var end = line.IndexOf(' ', at);
            return line[at] > '\u3000' ? Math.Min(at + 4, line.Length) : end < 0 ? line.Length : end;
        }
    }

    [Fact]
    public void The_voice_falls_during_a_statement_but_rises_at_the_end_of_a_question()
    {
        HeardWord[] Say(string line) => [.. Speech.ReadWords(line, 0, 15, VoiceProfile.Default)];
        var spoken = Say("Nobody knows where the river goes. Somebody should really go and look.");
        // The first sentence has 34 characters, so At < 34 limits the search to its words. The
        // tone of its last heard word is 3 below that of its first.
        Assert.Equal(3, spoken[0].Tone - spoken.Last(static w => w.At < 34).Tone, 0.01f);
        Assert.True(spoken[^1].Share < spoken[0].Share);
        Assert.True(Say("Nobody knows where the river goes?")[^1].Tone > Say("Nobody knows where the river goes.")[^1].Tone);
        Assert.True(Say("Nobody knows where the river goes!")[0].Tone > spoken[0].Tone);
        Assert.True(Say("Nobody knows where the river goes…")[^1].Share < 0.5f);
        Assert.Throws<FormatException>(static () => VoiceProfile.Parse("", "h4", "5", "0"));
    }
    /// <summary>Many words have no sound. The melody must be complete without them.</summary>
    [Theory]
    [InlineData("0 2 …", "I'll take the part under the wooden stairs.", "0 2 0 2")]
    [InlineData("3 0 0", "Good morning, here is a letter.", "3 0 0")]
    [InlineData("1 -1 -3", "Big pot. Somebody in it.", "1 1 -3")]
    [InlineData("0", "Did somebody ask it? Nobody did.", "0 3 0")]
    public void The_melody_of_a_voice_is_complete_although_some_words_have_no_sound(string melody, string line, string tones) =>
        Assert.Equal(tones,
        string.Join(' ', Speech.ReadWords(line, 0, 20, VoiceProfile.Parse("", "c4", "2.5", melody)).Select(static w => w.Tone)));

    [Fact]
    public void A_sentence_after_a_very_short_sentence_is_as_loud_as_the_first()
    {
        var talk = Speech.ReadWords("Hm. The song has holes. Like cheese.", 0, 15, VoiceProfile.Parse("", "c4", "2", "0"));
        Assert.Equal([1, 1, 0.7f], talk.Select(static w => w.Share));
        var strokes = Speech.ReadWords("The snail looks at you. What now? Would you move a piece?", 0, 45, VoiceProfile.Pencil);
        // The positions 0, 24 and 34 are the beginnings of the three sentences: the pencil makes
        // one stroke for each, at the same tone and full share.
        Assert.Equal([(0, 0f, 1f), (24, 0, 1), (34, 0, 1)], strokes.Select(static w => (w.At, w.Tone, w.Share)));
    }
}
