namespace Fernhallow;

public enum ConstellationQuizState
{
    None = 0,
    Started = 1,
    Completed = 2,
}

public enum ConstellationAnswerType
{
    None = 0,
    A = 1,
    B = 2,
}

/// <summary>
/// State of a running quiz. Elements and star signs are listed in the order in which they got their first point. If two of them have equal
/// points, this order decides.
/// </summary>
public sealed class ConstellationQuizInfo
{
    public ConstellationQuizState state { get; set; }
    public ConstellationQuizQuestionData? currentQuestion { get; set; }
    public ConstellationElementTypes selectedElement { get; set; }
    public ConstellationTypes selectedConstellation { get; set; } = ConstellationTypes.None;
    public int showedQuestionsCount { get; set; }
    public int indexPoolQuestions { get; set; } = -1;
    public IReadOnlyList<ConstellationQuizQuestionData> selectedPoolQuestions { get; set; } = [];
    public OrderedDictionary<ConstellationElementTypes, int> elementPoints { get; private init; } = [];
    public OrderedDictionary<ConstellationTypes, int> constellationPoints { get; private init; } = [];

    internal ConstellationQuizInfo Clone() => new()
    {
        state = state,
        currentQuestion = currentQuestion,
        selectedElement = selectedElement,
        selectedConstellation = selectedConstellation,
        showedQuestionsCount = showedQuestionsCount,
        indexPoolQuestions = indexPoolQuestions,
        selectedPoolQuestions = selectedPoolQuestions,
        elementPoints = new OrderedDictionary<ConstellationElementTypes, int>(elementPoints),
        constellationPoints = new OrderedDictionary<ConstellationTypes, int>(constellationPoints),
    };
}
