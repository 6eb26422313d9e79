namespace Fernhallow;

/// <summary>
/// Answer in the quiz about star signs. Each element or star sign in its lists gets a point, and two points if it is listed twice.
/// </summary>
public sealed class ConstellationQuizAnswer
{
    public string answerText { get; init; } = "";
    public required string answerLocalizeKey { get; init; }
    public IReadOnlyList<ConstellationElementTypes> ElementPoints { get; init; } = [];
    public IReadOnlyList<ConstellationTypes> ConstellationsPoints { get; init; } = [];
    public ConstellationQuizQuestionData? followUpQuestion { get; init; }
}

public sealed class ConstellationQuizQuestionData : DataAsset
{
    public string questionText { get; init; } = "";
    public required string questionLocalizeKey { get; init; }
    public ConstellationQuizAnswer? answerA { get; init; }
    public ConstellationQuizAnswer? answerB { get; init; }
}

/// <summary>Extra question that decides between two star signs with equal points.</summary>
public sealed record ConstellationTieBreaker(
    ConstellationTypes constellationA, ConstellationTypes constellationB, ConstellationQuizQuestionData question);

/// <summary>
/// All questions of the quiz. The first questions determine the player's element. Each element has its own further questions.
/// </summary>
public sealed class ConstellationQuizData : DataAsset
{
    public const string Path = "Daily/ConstellationQuizData";

    public required ConstellationQuizQuestionData? initialQuestion { get; init; }
    public int maxPoolQuestionsToSelect { get; init; } = 3;
    public IReadOnlyList<ConstellationQuizQuestionData> airPoolQuestions { get; init; } = [];
    public IReadOnlyList<ConstellationTieBreaker> airTieBreakers { get; init; } = [];
    public IReadOnlyList<ConstellationQuizQuestionData> waterPoolQuestions { get; init; } = [];
    public IReadOnlyList<ConstellationTieBreaker> waterTieBreakers { get; init; } = [];
    public IReadOnlyList<ConstellationQuizQuestionData> firePoolQuestions { get; init; } = [];
    public IReadOnlyList<ConstellationTieBreaker> fireTieBreakers { get; init; } = [];
    public IReadOnlyList<ConstellationQuizQuestionData> earthPoolQuestions { get; init; } = [];
    public IReadOnlyList<ConstellationTieBreaker> earthTieBreakers { get; init; } = [];

    internal IReadOnlyList<ConstellationQuizQuestionData> PoolOf(ConstellationElementTypes element) => element switch
    {
        ConstellationElementTypes.Air => airPoolQuestions,
        ConstellationElementTypes.Water => waterPoolQuestions,
        ConstellationElementTypes.Earth => earthPoolQuestions,
        ConstellationElementTypes.Fire => firePoolQuestions,
        _ => [],
    };

    internal IReadOnlyList<ConstellationTieBreaker> TieBreakersOf(ConstellationElementTypes element) => element switch
    {
        ConstellationElementTypes.Air => airTieBreakers,
        ConstellationElementTypes.Water => waterTieBreakers,
        ConstellationElementTypes.Earth => earthTieBreakers,
        ConstellationElementTypes.Fire => fireTieBreakers,
        _ => [],
    };
}
