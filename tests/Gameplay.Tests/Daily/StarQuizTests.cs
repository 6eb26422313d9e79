/*
 * Tests the star sign quiz, first through its manager alone and then through its windows. A quiz
 * is started, answered until its state leaves Started, and then read for the selected sign. All
 * tests share the manager's QuizInfo, which holds the current question, the points and the number
 * of shown questions. The last test taps the answers on the screen and then follows the result
 * into the star sky, through a change of name and a restart.
 */
namespace Fernhallow.Tests;

public sealed class StarQuizTests() : SettledVillage(3)
{
    private static ConstellationQuizManager Quiz => ConstellationQuizManager.Instance;

    [Fact]
    public void The_quiz_can_return_every_star_sign_and_the_same_answers_always_return_the_same_sign()
    {
        const int quizzes = 10_000;
        // The fixed seed gives the same answers in each run, so a failure can be repeated.
        var (random, found, longest) = (new Random(5), new Dictionary<ConstellationTypes, int>(), 0);
        var known = new Dictionary<string, ConstellationTypes>();
        var asked = new HashSet<string>();
        for (var i = 0; i < quizzes; i++)
        {
            Quiz.StartQuiz();
            var givenAnswers = new SortedSet<string>(StringComparer.Ordinal); // sorted, as the order of the questions must not matter
            while (Quiz.QuizInfo.state == ConstellationQuizState.Started)
            {
                // The upper bound of Next is exclusive, so this gives 1 or 2.
                var answer = (ConstellationAnswerType)random.Next(1, 3);
                asked.Add(Quiz.QuizInfo.currentQuestion!.Name);
                givenAnswers.Add(Quiz.QuizInfo.currentQuestion!.Name + answer);
                Quiz.AnswerQuestion(answer);
                longest = Math.Max(longest, Quiz.QuizInfo.showedQuestionsCount);
            }
            var sign = Quiz.QuizInfo.selectedConstellation;
            found[sign] = found.GetValueOrDefault(sign) + 1;
            var answers = string.Join(' ', givenAnswers);
            // For a new set of answers the lookup falls back to the sign itself and the check
            // passes. When the same set comes up again, the sign must equal the stored one.
            Assert.Equal(known.GetValueOrDefault(answers, sign), sign);
            known[answers] = sign;
        }
        Assert.Equal(12, found.Count);
        // With 10,000 quizzes each sign must come up 400 to 1,600 times. An even share would be
        // about 833.
        Assert.All(found.Values, static times => Assert.InRange(times, quizzes * 0.04, quizzes * 0.16));
        // The longest quiz may show one question more than six, which is the question that decides
        // a tie.
        Assert.InRange(longest, 6, 7);
        // Except leaves the ids in the table that no quiz has asked, so a question that can't be
        // reached fails here.
        Assert.Empty(TableFile.Read("star-quiz").Select(static r => r.Text("id")).Except(asked));
    }

    [Fact]
    public void One_question_decides_between_each_two_star_signs_of_the_same_element()
    {
        foreach (var element in Enum.GetValues<ConstellationElementTypes>().Where(static e => e != ConstellationElementTypes.None))
        {
            var ties = Quiz.quizData.TieBreakersOf(element);
            var signs = Quiz.quizData.PoolOf(element)
                .SelectMany(static q => q.answerA!.ConstellationsPoints.Concat(q.answerB!.ConstellationsPoints)).ToHashSet();
            Assert.Equal(3, signs.Count);
            // The condition b > a takes each pair once and leaves out pairs of a sign with itself.
            // Three signs give three pairs.
            foreach (var pair in signs.SelectMany(a => signs.Where(b => b > a).Select(b => new[] { a, b })))
            {
                var tie = Assert.Single(ties, t => pair.Contains(t.constellationA) && pair.Contains(t.constellationB));
                // Answer A must give its points to constellationA and to no other sign, and answer
                // B likewise to constellationB. Otherwise the answer could not settle the tie.
                Assert.Equal([tie.constellationA], tie.question.answerA!.ConstellationsPoints);
                Assert.Equal([tie.constellationB], tie.question.answerB!.ConstellationsPoints);
            }
        }
    }

    [Fact]
    public void Going_back_in_the_quiz_removes_the_points_of_the_last_answer()
    {
        Quiz.StartQuiz();
        Quiz.AnswerQuestion(ConstellationAnswerType.A);
        Assert.Equal([ConstellationElementTypes.Air, ConstellationElementTypes.Fire], Quiz.QuizInfo.elementPoints.Keys);
        var (question, count) = (Quiz.QuizInfo.currentQuestion, Quiz.QuizInfo.showedQuestionsCount);
        Quiz.AnswerQuestion(ConstellationAnswerType.B);
        // The first answer gave Fire one point and this one adds another. Going back must take
        // away just the second point, so 2 becomes 1 again.
        Assert.Equal(2, Quiz.QuizInfo.elementPoints[ConstellationElementTypes.Fire]);
        Quiz.GoAnswerBack();
        Assert.Equal((question, count), (Quiz.QuizInfo.currentQuestion, Quiz.QuizInfo.showedQuestionsCount));
        Assert.Equal(1, Quiz.QuizInfo.elementPoints[ConstellationElementTypes.Fire]);

        // Both messages are announced before the quiz below logs them.
        Game.Expect("No element selected");
        Game.Expect("There is no possible winner");

        // If the answers give no points to any sign, the quiz ends without a result instead of hanging.
        Quiz.QuizInfo = new ConstellationQuizInfo
        {
            state = ConstellationQuizState.Started,
            currentQuestion = new ConstellationQuizQuestionData
            {
                questionLocalizeKey = "",
                answerA = new ConstellationQuizAnswer { answerLocalizeKey = "" },
            },
        };
        // The answer has no points for any element or sign, so the quiz has nothing to choose from
        // and must end with None.
        Quiz.AnswerQuestion(ConstellationAnswerType.A);
        Assert.Equal((ConstellationQuizState.Completed, ConstellationTypes.None),
            (Quiz.QuizInfo.state, Quiz.QuizInfo.selectedConstellation));
        Quiz.StopQuiz();
    }

    [Fact]
    public void The_quiz_finds_the_players_star_sign_and_shows_the_neighbours_with_the_same_star_sign()
    {
        var window = Show<ConstellationsQuizUI>(WindowIDs.CONSTELLATIONS_QUIZ_WINDOW_ID);
        Game.Run(2);
        SaveScreenshot("quiz");
        // The limit of eight rounds keeps the loop finite if the quiz doesn't end. The first six
        // rounds show the normal heading, and a later one shows the heading of the deciding
        // question.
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
        // The card in the quiz result has the same type as the signs in the sky, so it is left out
        // of the count.
        Assert.Equal(12, Scenes.FindAll<ConstellationObjectUI>().Count(c => c != card));
        SaveScreenshot("sky");
        var stars = Scenes.FindAll<ConstellationObjectUI>().First(c => c != card).Owner;
        Game.Tap(stars.Transform.ToScreen(stars.Transform.Bounds.Center));
        Game.Run(0.1f);
        Assert.NotEqual(0, stars.Part("Sky").Transform.Angle);

        Menu.GoBack();
        Game.Run(1);
        // The window is opened again after the name has changed, because its icons must show the
        // new name.
        SpeakerNames.Set("Scout", "Ada");
        Show<ConstellationsUI>(WindowIDs.CONSTELLATIONS_WINDOW_ID);
        Assert.Contains(Scenes.FindAll<CharacterIconUI>(), static i => i.Owner.GetBelow<Label>().Any(static l => l.Text == "Ada"));

        var yours = sky.About.Text;
        Restart();
        // The window is fetched again after the restart, so the text comes from the saved sign and
        // not from the old window.
        sky = Show<ConstellationsUI>(WindowIDs.CONSTELLATIONS_WINDOW_ID);
        Game.Run(1);
        Assert.Equal(yours, sky.About.Text);
    }

    private void SaveScreenshot(string name)
    {
        Game.SaveScreenshot(name);
    }
}
