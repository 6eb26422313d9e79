/*
 * Checks how a StateTree orders saved states by the origins in their file names, and which file
 * names StateFile.At refuses. Read turns a short notation such as "C7 after B2" into files with
 * full names, and Write turns the states that come back into the same notation. The two must agree
 * on the notation: a capital letter stands for six letters in the file name, a small one for
 * three.
 */
using System.Globalization;

namespace Fernhallow.Engine.Tests;

public class StateTreeTests
{
    /// <summary>
    /// In the test data, a letter stands for a session of the game, and the number behind the letter for a state of this session. Small
    /// letters stand for sessions with short file names.
    /// </summary>
    [Theory]
    [InlineData("one evening after the other", "A4, A5, B1 after A5, B2 after A5, C7 after B2", "C7", "C7 B2 B1 A5 A4")]
    [InlineData("somebody went on elsewhere", "A5, A6, B2 after A5, C1 after A5", "C1 B2 A6", "C1 B2 A6 A5")]
    [InlineData("the state before has gone", "A4, B1 after A5", "B1", "B1 A4")]
    [InlineData("a whole evening has gone", "A4, C1 after B2", "C1 A4", "C1 A4")]
    [InlineData("a village in another one's place", "A5, B1 instead of A5", "B1", "B1 A5")]
    [InlineData("a copy under another name", "A5, A5, B1 after A4", "B1 A5", "B1 A5 A5")]
    [InlineData("short names tell no origins", "a4, a5, b2, C1 after b2", "C1 a5", "C1 b2 a5 a4")]
    [InlineData("names that lead in a circle", "A1 after B1, B1 after A1", "", "B1 A1")]
    public void A_state_opens_before_the_earlier_states_on_which_it_is_based(string situation, string files, string ends, string order)
    {
        var tree = Read(files);
        // The situation stands on both sides so that the message of a failed test names its case.
        Assert.Equal((situation, ends, order), (situation, Write(tree.Ends), Write(tree.InOrder)));
    }

    [Theory]
    [InlineData("A5, B1 instead of A5, C3 after B1, D1 after C3", "D1 C3 B1")]
    [InlineData("a5, b2, C1 after b2", "C1 b2")]
    public void The_history_of_a_save_does_not_include_the_save_that_it_has_replaced(string files, string line)
    {
        var tree = Read(files);
        // The history starts at the first end, D1 or C1. A5 is missing because B1 took its place,
        // and a5 because nothing links it to b2.
        Assert.Equal(line, Write(tree.History(tree.Ends.First().Name!.Value, ofOneGame: true)));
    }

    /// <summary>
    /// The third name has a month 13, and the fourth lacks the letters and the number after the
    /// time.
    /// </summary>
    [Theory]
    [InlineData("._2026-12-30 19.02.11 a3f9c2 000042.save")] // macOS creates such files on USB sticks, one beside each file
    [InlineData("9999-12-31 23.59.59 a3f9c2 000042.save")] // no later state could get a later date than this one
    [InlineData("2026-13-30 19.02.11 a3f9c2 000042.save")]
    [InlineData("2026-12-30 19.02.11.save")]
    public void Files_with_other_names_are_not_treated_as_saved_states(string file) => Assert.Null(StateFile.At(file));

    private static StateTree Read(string files) => new([.. files.Split(", ").Select(static (file, number) =>
    {
        // The last word is the origin, and the words between, "after" or "instead of", go into the
        // file name unchanged. The number in brackets keeps the paths of two copies of A5 apart.
        var words = file.Split(' ');
        var origin = words.Length > 1 ? $" {string.Join(' ', words[1..^1])} {NameOf(words[^1])}" : "";
        return StateFile.At($"/saves/Copy of {NameOf(words[0])}{origin} ({number}).save")!;
    })]);

    private static string NameOf(string word)
    {
        var letter = char.ToLowerInvariant(word[0]);
        // "B2" becomes "2026-12-02 19.00.00 bbbbbb 000002". The letter also sets the day, so a
        // later letter means a later session.
        return string.Create(CultureInfo.InvariantCulture,
            $"2026-12-{letter - 'a' + 1:00} 19.00.00 {new string(letter, char.IsUpper(word[0]) ? 6 : 3)} {int.Parse(word[1..], CultureInfo.InvariantCulture):000000}");
    }

    private static string Write(IEnumerable<StateFile> files) => string.Join(' ', files.Select(static f =>
    {
        // Six equal letters at the end of Start give a capital. With three of them EndsWith fails,
        // and the letter stays small.
        var (letter, isNew) =
            (f.Name!.Value.Start[^1], f.Name.Value.Start.EndsWith(new string(f.Name.Value.Start[^1], 6), StringComparison.Ordinal));
        return string.Create(CultureInfo.InvariantCulture, $"{(isNew ? char.ToUpperInvariant(letter) : letter)}{f.Name.Value.Count}");
    }));
}
