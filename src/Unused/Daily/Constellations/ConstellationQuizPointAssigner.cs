namespace Fernhallow;

/// <summary>
/// State of an authoring tool with which authors set the points for each answer of the star quiz. The running game doesn't use it.
/// </summary>
public sealed class ConstellationQuizPointAssigner : Component
{
    public List<ConstellationQuizQuestionData> questions { get; } = [];
    public int selectedElementIndex { get; set; }
    public int selectedCategoryIndex { get; set; }
}
