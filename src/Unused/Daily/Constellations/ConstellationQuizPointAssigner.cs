namespace Fernhallow;

/// <summary>Holds the questions to whose answers an author gives points, and where he is at. The running game doesn't look at it.</summary>
public sealed class ConstellationQuizPointAssigner : Component
{
    public List<ConstellationQuizQuestionData> questions { get; } = [];
    public int selectedElementIndex { get; set; }
    public int selectedCategoryIndex { get; set; }
}
