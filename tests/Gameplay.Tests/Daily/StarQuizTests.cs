namespace Fernhallow.Tests;

public sealed class StarQuizTests() : SettledVillage(3)
{
    private static ConstellationQuizManager Quiz => ConstellationQuizManager.Instance;

    [Fact]
    public void Every_sign_is_found_often_enough_and_the_same_answers_find_the_same_one()
    {
        const int quizzes = 10_000;
        var (random, found, longest) = (new Random(5), new Dictionary<ConstellationTypes, int>(), 0);
        var known = new Dictionary<string, ConstellationTypes>();
        var asked = new HashSet<string>();
        for (var i = 0; i < quizzes; i++)
        {
            Quiz.StartQuiz();
            var given = new SortedSet<string>(StringComparer.Ordinal); // whatever the order of the questions
            while (Quiz.QuizInfo.state == ConstellationQuizState.Started)
            {
                var answer = (ConstellationAnswerType)random.Next(1, 3);
                asked.Add(Quiz.QuizInfo.currentQuestion!.Name);
                given.Add(Quiz.QuizInfo.currentQuestion!.Name + answer);
                Quiz.AnswerQuestion(answer);
                longest = Math.Max(longest, Quiz.QuizInfo.showedQuestionsCount);
            }
            var sign = Quiz.QuizInfo.selectedConstellation;
            found[sign] = found.GetValueOrDefault(sign) + 1;
            var answers = string.Join(' ', given);
            Assert.Equal(known.GetValueOrDefault(answers, sign), sign);
            known[answers] = sign;
        }
        Assert.Equal(12, found.Count);
        Assert.All(found.Values, static times => Assert.InRange(times, quizzes * 0.04, quizzes * 0.16));
        Assert.InRange(longest, 6, 7);
        Assert.Empty(TableFile.Read("star-quiz").Select(static r => r.Text("id")).Except(asked));
    }

    [Fact]
    public void Each_tie_breaker_decides_and_each_pair_of_an_element_has_one()
    {
        foreach (var element in Enum.GetValues<ConstellationElementTypes>().Where(static e => e != ConstellationElementTypes.None))
        {
            var ties = Quiz.quizData.TieBreakersOf(element);
            var signs = Quiz.quizData.PoolOf(element)
                .SelectMany(static q => q.answerA!.ConstellationsPoints.Concat(q.answerB!.ConstellationsPoints)).ToHashSet();
            Assert.Equal(3, signs.Count);
            foreach (var pair in signs.SelectMany(a => signs.Where(b => b > a).Select(b => new[] { a, b })))
            {
                var tie = Assert.Single(ties, t => pair.Contains(t.constellationA) && pair.Contains(t.constellationB));
                Assert.Equal([tie.constellationA], tie.question.answerA!.ConstellationsPoints);
                Assert.Equal([tie.constellationB], tie.question.answerB!.ConstellationsPoints);
            }
        }
    }

    [Fact]
    public void The_first_point_decides_between_elements_and_going_back_forgets_an_answer()
    {
        Quiz.StartQuiz();
        Quiz.AnswerQuestion(ConstellationAnswerType.A);
        Assert.Equal([ConstellationElementTypes.Air, ConstellationElementTypes.Fire], Quiz.QuizInfo.elementPoints.Keys);
        var (question, count) = (Quiz.QuizInfo.currentQuestion, Quiz.QuizInfo.showedQuestionsCount);
        Quiz.AnswerQuestion(ConstellationAnswerType.B);
        Assert.Equal(2, Quiz.QuizInfo.elementPoints[ConstellationElementTypes.Fire]);
        Quiz.GoAnswerBack();
        Assert.Equal((question, count), (Quiz.QuizInfo.currentQuestion, Quiz.QuizInfo.showedQuestionsCount));
        Assert.Equal(1, Quiz.QuizInfo.elementPoints[ConstellationElementTypes.Fire]);

        Game.Expect("No element selected");
        Game.Expect("There is no possible winner");

        // Answers that give nobody a point end the quiz instead of holding it.
        Quiz.QuizInfo = new ConstellationQuizInfo
        {
            state = ConstellationQuizState.Started,
            currentQuestion = new ConstellationQuizQuestionData
            {
                questionLocalizeKey = "",
                answerA = new ConstellationQuizAnswer { answerLocalizeKey = "" },
            },
        };
        Quiz.AnswerQuestion(ConstellationAnswerType.A);
        Assert.Equal((ConstellationQuizState.Completed, ConstellationTypes.None),
            (Quiz.QuizInfo.state, Quiz.QuizInfo.selectedConstellation));
        Quiz.StopQuiz();
    }

    [Fact]
    public void The_player_finds_the_stars_by_touches_and_everybody_who_shares_them()
    {
        var window = Show<ConstellationsQuizUI>(WindowIDs.CONSTELLATIONS_QUIZ_WINDOW_ID);
        Game.Run(2);
        SaveScreenshot("quiz");
        for (var i = 0; i < 8 && Quiz.QuizInfo.state == ConstellationQuizState.Started; i++)
        {
            Assert.Equal(Localization.Get(i < 6 ? "Quiz_About" : "Quiz_Decides"), window.About.Text);
            Assert.Equal(Localization.Get(Quiz.QuizInfo.currentQuestion!.questionLocalizeKey), window.currentQuestionText.Text);
            Game.Tap((i % 2 == 0 ? window.currentAnswerAText : window.currentAnswerBText).Owner.Transform.WorldPosition);
            Game.Run(1.2f);
        }
        var sign = Quiz.QuizInfo.selectedConstellation;
        var card = window.resultConstellationObject;
        Assert.Equal(CharactersManager.Instance!.GetConstellationNameByType(sign), card.constellationTitle.Text);
        Assert.Equal(window.GetCharactersByConstellation(sign).Count, card.CharacterIconContainer.Children.Count);
        SaveScreenshot("result");
        Menu.GoBack();
        Game.Run(1.5f);
        Assert.Equal(ConstellationQuizState.None, Quiz.QuizInfo.state);

        var sky = Show<ConstellationsUI>(WindowIDs.CONSTELLATIONS_WINDOW_ID);
        Game.Run(1.5f);
        Assert.EndsWith($"Yours is {card.constellationTitle.Text}.", sky.About.Text, StringComparison.Ordinal);
        Assert.Equal(12, Scenes.FindAll<ConstellationObjectUI>().Count(c => c != card));
        SaveScreenshot("sky");
        var stars = Scenes.FindAll<ConstellationObjectUI>().First(c => c != card).Owner;
        Game.Tap(stars.Transform.ToScreen(stars.Transform.Bounds.Center));
        Game.Run(0.1f);
        Assert.NotEqual(0, stars.Part("Sky").Transform.Angle);

        var yours = sky.About.Text;
        Restart();
        sky = Show<ConstellationsUI>(WindowIDs.CONSTELLATIONS_WINDOW_ID);
        Game.Run(1);
        Assert.Equal(yours, sky.About.Text);
    }

    private void SaveScreenshot(string name)
    {
        Game.SaveScreenshot(name);
    }
}
