/*
 * Runs the star sign quiz as a state that each answer moves forward. StartQuiz asks the initial
 * question, and AnswerQuestion saves a copy of the state, adds the points and goes on to a
 * follow-up question or the next one from the pool. The pool is chosen when the element is
 * settled, at the first answer without a follow-up. When the pool or the limit is used up,
 * CompleteQuiz picks the winner or asks a tie breaker. GoAnswerBack returns to the last saved
 * copy.
 */
namespace Fernhallow;

/// <summary>Asks the questions of the quiz, counts the points and finds the player's star sign. Nothing is saved here.</summary>
public sealed class ConstellationQuizManager : Singleton<ConstellationQuizManager>
{
    /// <summary>
    /// Copies of the state, the newest on top. They must be clones, because the running state is
    /// changed in place.
    /// </summary>
    private readonly Stack<ConstellationQuizInfo> quizHistory = [];

    private ConstellationQuizInfo _quizInfo = DefaultQuizInfo;

    public ConstellationQuizData quizData { get; init; } = Resources.Load<ConstellationQuizData>(ConstellationQuizData.Path)!;

    public ConstellationQuizInfo QuizInfo { get => _quizInfo; set => _quizInfo = value; }

    /// <summary>
    /// Creates a new object at each access, so no two quizzes share their points.
    /// </summary>
    private static ConstellationQuizInfo DefaultQuizInfo => new();

    public void StopQuiz()
    {
        QuizInfo = DefaultQuizInfo;
        quizHistory.Clear();
    }

    public void StartQuiz()
    {
        StopQuiz();
        // Saves the state before the start, so going back from the first question leads to a quiz
        // that has not started.
        quizHistory.Push(QuizInfo.Clone());
        QuizInfo.state = ConstellationQuizState.Started;
        (QuizInfo.currentQuestion, QuizInfo.showedQuestionsCount) = (quizData.initialQuestion, 1);
    }

    public void AnswerQuestion(ConstellationAnswerType answer)
    {
        if (!IsValidAnswer(answer))
        {
            Log.Error("Cannot answer. Invalid answer");
            return;
        }
        // The copy is made after the check and before any points are added, so a refused answer
        // leaves no step in the history.
        quizHistory.Push(QuizInfo.Clone());
        ProcessAnswer((answer == ConstellationAnswerType.A ? QuizInfo.currentQuestion!.answerA : QuizInfo.currentQuestion!.answerB)!);
    }

    public void GoAnswerBack()
    {
        if (quizHistory.TryPop(out var before)) QuizInfo = before;
        else Log.Error("No history to go back");
    }

    /// <summary>Returns all signs with the highest number of points, in the order in which they got their first point.</summary>
    public List<ConstellationTypes> GetWinnersConstellationsFromPoints()
    {
        // Without points, DefaultIfEmpty supplies a 0, so Max does not throw and the result is an
        // empty list.
        var best = QuizInfo.constellationPoints.Values.DefaultIfEmpty().Max();
        return best > 0 ? [.. QuizInfo.constellationPoints.Where(p => p.Value == best).Select(static p => p.Key)] : [];
    }

    /// <summary>Returns a question that decides between two of the signs with equal points. Null if there is none.</summary>
    public ConstellationTieBreaker? GetTieBreaker(ConstellationElementTypes element, IReadOnlyList<ConstellationTypes> tied)
    {
        if (tied.Count < 2)
        {
            Log.Error("Tie breaker requires at least 2 constellations tied");
            return null;
        }
        // The first entry whose two signs are both tied is taken, whichever way round they are
        // listed. With three tied signs, a question about two of them is enough.
        foreach (var tie in quizData.TieBreakersOf(element))
        {
            if (tied.Contains(tie.constellationA) && tied.Contains(tie.constellationB)) return tie;
        }
        Log.Error("No tie breaker question found for the winners: " + string.Join(", ", tied));
        return null;
    }

    protected override void OnCreated()
    {
        // A second manager removes its own object, so the first keeps the running quiz.
        if (Instance != this) Owner.Destroy();
    }

    private static void AddPoints<T>(OrderedDictionary<T, int> points, IEnumerable<T> scored) where T : notnull
    {
        // A new key goes to the end of the dictionary and a known one keeps its place, which
        // preserves the order of first points.
        foreach (var one in scored) points[one] = points.GetValueOrDefault(one) + 1;
    }

    private bool IsValidAnswer(ConstellationAnswerType answer)
    {
        // The first matching case wins. The missing question is tested before the missing answers,
        // so AnswerQuestion can rely on both after a successful check.
        var errorMessage = (QuizInfo, answer) switch
        {
            ({ state: ConstellationQuizState.Completed }, _) => "Quiz already completed",
            ({ state: ConstellationQuizState.None }, _) => "Quiz not started",
            (_, ConstellationAnswerType.None) => "Invalid answer type",
            ({ currentQuestion: null }, _) => "No question to answer",
            ({ currentQuestion.answerA: null }, ConstellationAnswerType.A) => "No answer A",
            ({ currentQuestion.answerB: null }, ConstellationAnswerType.B) => "No answer B",
            _ => null,
        };
        if (errorMessage != null) Log.Error(errorMessage);
        return errorMessage == null;
    }

    private void ProcessAnswer(ConstellationQuizAnswer answer)
    {
        AddPoints(QuizInfo.elementPoints, answer.ElementPoints);
        AddPoints(QuizInfo.constellationPoints, answer.ConstellationsPoints);
        // A follow-up question goes first and does not use up a place in the pool, since the index
        // stays as it is.
        if (answer.followUpQuestion is { } next) Ask(next);
        else SelectNextQuestionFromPool();
    }

    private void Ask(ConstellationQuizQuestionData question)
    {
        QuizInfo.currentQuestion = question;
        // Counts each question asked, including follow-ups and tie breakers.
        QuizInfo.showedQuestionsCount++;
    }

    private void SelectNextQuestionFromPool()
    {
        if (QuizInfo.selectedElement == ConstellationElementTypes.None) SelectQuizElement();
        // The index starts at -1, so the first question has index 0. With a limit of 3 and a pool
        // of 5, indexes 0, 1 and 2 are asked, and index 3 completes the quiz.
        var (at, pool) = (++QuizInfo.indexPoolQuestions, QuizInfo.selectedPoolQuestions);
        Log.Info($"Selecting next question from pool. Index: {at}, Total: {pool.Count}");
        if (at < pool.Count && at < quizData.maxPoolQuestionsToSelect) Ask(pool[at]);
        else CompleteQuiz();
    }

    private void SelectQuizElement()
    {
        // The sort is stable, so of two elements with equal points the one that scored first wins.
        // Without any points the result is None, the enum's default.
        var element = QuizInfo.elementPoints.OrderByDescending(static p => p.Value).Select(static p => p.Key).FirstOrDefault();
        if (element == ConstellationElementTypes.None)
        {
            Log.Error("No element selected");
            return;
        }
        QuizInfo.selectedElement = element;
        // Shuffles a copy, so the order in the quiz data stays untouched.
        var questions = quizData.PoolOf(element).ToArray();
        questions.Shuffle();
        QuizInfo.selectedPoolQuestions = questions;
    }

    private void CompleteQuiz()
    {
        var winners = GetWinnersConstellationsFromPoints();
        if (winners.Count > 1 && GetTieBreaker(QuizInfo.selectedElement, winners) is { } tie)
        {
            // The index is already past the end here, so an answer without a follow-up leads back
            // to CompleteQuiz, which counts again with the new points.
            Ask(tie.question);
            return;
        }
        // The quiz counts as completed even without a winner; selectedConstellation then stays
        // None.
        QuizInfo.state = ConstellationQuizState.Completed;
        if (winners.Count == 0)
        {
            Log.Error("There is no possible winner, check the questions");
            return;
        }
        // If signs are still tied and no question separates them, the one that got its first point
        // earliest is chosen.
        QuizInfo.selectedConstellation = winners[0];
        if (winners.Count > 1) Log.Error("Selected by default: " + winners[0]);
        else Log.Info(("Quiz completed. Winner: " + winners[0]).SetColor("green"));
    }
}
