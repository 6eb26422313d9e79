/*
 * Turns the flat rows of the table into linked question objects. Read selects rows by kind and
 * element, and Question and Answer then call each other to attach follow-up questions. A row that
 * several answers lead to is converted anew for each of them, so the resulting questions are
 * separate objects.
 */
namespace Fernhallow;

/// <summary>
/// Reads the table with the questions of the quiz. Answers of the first questions give points to elements, later answers to star signs.
/// </summary>
internal static class StarQuizTable
{
    internal static ConstellationQuizData Read()
    {
        var rows = TableFile.Read("star-quiz");
        return new ConstellationQuizData
        {
            initialQuestion = rows.FirstOrDefault(static r => r.Text("kind") == "First") is { } first ? Question(first, rows) : null,
            airPoolQuestions = Pool(rows, "Air"),
            airTieBreakers = Ties(rows, "Air"),
            waterPoolQuestions = Pool(rows, "Water"),
            waterTieBreakers = Ties(rows, "Water"),
            earthPoolQuestions = Pool(rows, "Earth"),
            earthTieBreakers = Ties(rows, "Earth"),
            firePoolQuestions = Pool(rows, "Fire"),
            fireTieBreakers = Ties(rows, "Fire"),
        };
    }

    private static ConstellationQuizQuestionData[] Pool(IReadOnlyList<TableRow> rows, string element) =>
        [.. rows.Where(r => r.Text("kind") == "Pool" && r.Text("element") == element).Select(r => Question(r, rows))];

    private static ConstellationTieBreaker[] Ties(IReadOnlyList<TableRow> rows, string element) =>
        [.. rows.Where(r => r.Text("kind") == "Tie" && r.Text("element") == element).Select(r =>
            new ConstellationTieBreaker(r.EnumValue<ConstellationTypes>("pointsA"), r.EnumValue<ConstellationTypes>("pointsB"),
            Question(r, rows)))];

    /// <summary>
    /// Each level of follow-up questions passes on one row fewer, so the depth can't exceed the
    /// number of rows. The row's id also forms the text keys: id "Moon" gives "QUIZ_Moon",
    /// "QUIZ_Moon_A" and "QUIZ_Moon_B".
    /// </summary>
    private static ConstellationQuizQuestionData Question(TableRow row, IReadOnlyList<TableRow> rows)
    {
        var key = "QUIZ_" + row.Text("id");
        // leaves out the question's own row: an answer that leads back to the question would cause endless recursion
        TableRow[] others = [.. rows.Where(r => r != row)];
        return new ConstellationQuizQuestionData
        {
            Name = row.Text("id"),
            questionLocalizeKey = key,
            answerA = Answer(row.Text("pointsA"), row.Text("nextA"), key + "_A", others),
            answerB = Answer(row.Text("pointsB"), row.Text("nextB"), key + "_B", others),
        };
    }

    private static ConstellationQuizAnswer Answer(string signs, string next, string key, IReadOnlyList<TableRow> rows)
    {
        var points = signs.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        return new ConstellationQuizAnswer
        {
            answerLocalizeKey = key,
            ElementPoints = ParseNames<ConstellationElementTypes>(points),
            ConstellationsPoints = ParseNames<ConstellationTypes>(points),
            followUpQuestion = rows.FirstOrDefault(r => r.Text("id") == next) is { } question ? Question(question, rows) : null,
        };
    }

    /// <summary>
    /// Keeps only the names that T defines, so one column can mix elements and signs, and each call
    /// picks its own kind. The check is case-sensitive and prevents Enum.Parse from throwing on
    /// other words. Repeated names stay: "RawClaw RawClaw" gives two entries.
    /// </summary>
    private static T[] ParseNames<T>(string[] points) where T : struct, Enum =>
        [.. points.Where(static p => Enum.IsDefined(typeof(T), p)).Select(Enum.Parse<T>)];
}
