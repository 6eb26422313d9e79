/*
 * Shows either the current question or the result, depending on the state held by
 * ConstellationQuizManager; the window itself stores no progress. Opening runs Begin, which starts
 * the quiz, and then CheckQuizState, which displays the question once the opening animation has
 * finished. An answer goes to the manager first. HideQuestion then fades out the old question and
 * calls CheckQuizState again, which leads to the next question or to ShowResult. Closing runs End,
 * which stops the quiz.
 */
namespace Fernhallow;

/// <summary>
/// Window of the quiz about star signs. It asks the questions, and then shows the player's sign. The quiz starts again each time the window
/// opens.
/// </summary>
public sealed class ConstellationsQuizUI : MenuWindow
{
    public required SceneObject questionsContainer { get; init; }
    public required Group questionsCanvasGroup { get; init; }

    /// <summary>Stars that show the progress of the quiz. Each question lights one more star.</summary>
    public required IReadOnlyList<Image> ProgressStars { get; init; }

    /// <summary>Text that explains the purpose of the questions.</summary>
    public required Label About { get; init; }

    public required Label currentQuestionText { get; init; }
    public required Label currentAnswerAText { get; init; }
    public required Label currentAnswerBText { get; init; }
    public required SceneObject resultContainer { get; init; }
    public required Group resultCanvasGroup { get; init; }
    public required ConstellationObjectUI resultConstellationObject { get; init; }

    /// <summary>Part of the window that is shared as an image: the card with the result.</summary>
    public required SceneObject _PictureArea { get; init; }

    /// <summary>
    /// This template and the two data assets below are loaded during construction, so code that
    /// creates the window need not set them.
    /// </summary>
    public Template characterIconTemplate { get; init; } = Resources.Load<Template>(CharacterIconUI.PathInResources)!;
    public CharNaturesAndSignData naturesAndSignsData { get; init; } =
        Resources.Load<CharNaturesAndSignData>(CharNaturesAndSignData.Path)!;
    public CharactersDatabase charactersDatabase { get; init; } = Resources.Load<CharactersDatabase>(CharactersDatabase.Path)!;
    public float resultFadeDuration { get; init; } = 1;
    public float questionFadeDuration { get; init; } = 1;
    public float hideQuestionFadeDuration { get; init; } = 1;

    private static ConstellationQuizManager Quiz => ConstellationQuizManager.Instance;

    public void OnClickAnswerA() => Answer(ConstellationAnswerType.A);

    public void OnClickAnswerB() => Answer(ConstellationAnswerType.B);

    public void OnClickBackButton() => MenuController.Instance.GoBack();

    public void OnClickShareButton() => TakeFullScreenshot();

    public void TakeFullScreenshot() => Run(Share());

    public void CheckQuizState()
    {
        // Ends fades that are still running, so that they don't compete with the fade that
        // ShowQuestion or ShowResult is about to start on the same group.
        Tweens.Kill(questionsCanvasGroup);
        Tweens.Kill(resultCanvasGroup);
        var state = Quiz.QuizInfo.state;
        questionsContainer.Active = state == ConstellationQuizState.Started;
        resultContainer.Active = state == ConstellationQuizState.Completed;
        if (state == ConstellationQuizState.Started)
        {
            ShowQuestion();
        }
        else if (state == ConstellationQuizState.Completed)
        {
            ShowResult();
        }
        else
        {
            (questionsCanvasGroup.Opacity, resultCanvasGroup.Opacity) = (0, 0);
            // In any other state both containers are inactive, and both groups are left
            // transparent and without input until a question or result fades in.
            EnableInteractions(false);
        }
    }

    public void ShowQuestion()
    {
        if (Quiz.QuizInfo.currentQuestion is not { } question) return;
        currentQuestionText.Text = Localization.Get(question.questionLocalizeKey);
        currentAnswerAText.Text = question.answerA is { } a ? Localization.Get(a.answerLocalizeKey) : "";
        currentAnswerBText.Text = question.answerB is { } b ? Localization.Get(b.answerLocalizeKey) : "";
        for (var i = 0; i < ProgressStars.Count; i++)
            ProgressStars[i].Sprite = Sprites.Get(i < Quiz.QuizInfo.showedQuestionsCount ? "ui-star-on" : "ui-star-off");
        // With seven stars, the third question lights stars 0 to 2 and keeps the last star hidden.
        // Only when the count reaches 7 does the last star appear, already lit, and the
        // explanation change. The list must not be empty, because its last element is accessed
        // directly.
        var decides = Quiz.QuizInfo.showedQuestionsCount >= ProgressStars.Count;
        ProgressStars[^1].Owner.Active = decides;
        About.Text = Localization.Get(decides ? "Quiz_Decides" : "Quiz_About");
        FadeIn(questionsCanvasGroup, questionFadeDuration);
    }

    public void HideQuestion()
    {
        // Blocks the buttons before the fade starts, so that a second click can't answer the next
        // question, which the quiz may already hold while the old text is still visible.
        EnableInteractions(false);
        questionsCanvasGroup.Opacity = 1;
        questionsCanvasGroup.FadeTo(0, hideQuestionFadeDuration).OnComplete(CheckQuizState);
    }

    public void ShowResult()
    {
        var sign = Quiz.QuizInfo.selectedConstellation;
        if (sign == ConstellationTypes.None)
        {
            Log.Error("❌ No hay una constelación seleccionada.");
            return;
        }
        if (naturesAndSignsData.GetConstellationData(sign) is not { } data) return;
        resultConstellationObject.SetupConstellation(data);
        SpawnCharacterIcons(resultConstellationObject, GetCharactersByConstellation(sign));
        // Saves the localisation key instead of the enum value, because ConstellationsUI
        // translates it whenever it shows the player's sign.
        ConstellationsUI.PlayerSign = data.NameKey;
        FadeIn(resultCanvasGroup, resultFadeDuration);
        Zelt.AudioManager?.PlaySoundOneShotByName("StarSign_SFX_One Shoot");
    }

    /// <summary>
    /// Switches both groups together. This is enough because CheckQuizState activates at most one
    /// of the two containers.
    /// </summary>
    public void EnableInteractions(bool enable) =>
        (questionsCanvasGroup.Interactable, resultCanvasGroup.Interactable) = (enable, enable);

    public IReadOnlyList<CharactersData> GetCharactersByConstellation(ConstellationTypes type) => charactersDatabase.BornUnder(type);

    public void SpawnCharacterIcons(ConstellationObjectUI card, IReadOnlyList<CharactersData> characters) =>
        CharacterIconUI.Fill(card, characters, characterIconTemplate);

    protected override void OnEnabled()
    {
        base.OnEnabled();
        OnStartShowAnimation += Begin;
        OnFinishShowAnimation += CheckQuizState;
        OnFinishHideAnimation += End;
    }

    protected override void OnDisabled()
    {
        OnStartShowAnimation -= Begin;
        OnFinishShowAnimation -= CheckQuizState;
        OnFinishHideAnimation -= End;
        base.OnDisabled();
    }

    private void Begin()
    {
        // Runs before StartQuiz, so the window opens in the state that the quiz had until then.
        // The new quiz is displayed by the second call, at the end of the opening animation.
        CheckQuizState();
        Quiz.StartQuiz();
        DayNightController.PlayRoomMusic("Music_Stars");
    }

    private void End()
    {
        // The quiz must stop before CheckQuizState, which otherwise would refresh the window from
        // the quiz that has just been closed.
        Quiz.StopQuiz();
        DayNightController.LeaveRoom();
        CheckQuizState();
    }

    private void Answer(ConstellationAnswerType answer)
    {
        // Must come before HideQuestion, because CheckQuizState reads the updated quiz when the
        // fade ends.
        Quiz.AnswerQuestion(answer);
        HideQuestion();
    }

    private void FadeIn(Group group, float seconds)
    {
        EnableInteractions(false);
        group.Opacity = 0;
        group.FadeTo(1, seconds).OnComplete(() => EnableInteractions(true));
    }

    /// <summary>
    /// Waits for the end of the frame, so that the card is completely drawn before its pixels are
    /// read. The corners of its bounds are converted to screen coordinates, because the capture
    /// works on the screen. The picture is released even if Zelt.Share is null.
    /// </summary>
    private IEnumerator<Wait> Share()
    {
        yield return Wait.EndOfFrame;
        var area = _PictureArea.Transform;
        var picture = FrameCapture.ReadPixels(new RectF(area.ToScreen(area.Bounds.Min), area.ToScreen(area.Bounds.Max)));
        yield return Wait.EndOfFrame;
        Zelt.Share?.ShareMediaCustomMessage(ScreenshotPreviewUI.ShareText, picture, -1);
        picture.Release();
    }
}
