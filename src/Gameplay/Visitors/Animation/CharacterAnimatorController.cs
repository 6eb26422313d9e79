namespace Fernhallow;

/// <summary>
/// Plays the animations and emotions of a neighbour. When the neighbour appears at a new place, it is hidden briefly, and a small
/// cloud announces it.
/// </summary>
public sealed class CharacterAnimatorController : Component
{
    private const string _GreetingAnimationOnce = FigureClips.Greet;

    private Routine? _appearing;
    private Routine? _greeting;
    private int _appearance;
    private bool _PlayEmotion = true;
    private string _CurrentAnimationKey = "";

    public required CharacterAnimations Animations { get; init; }
    public required Figure Figure { get; init; }

    /// <summary>Object that holds all visible parts of the figure.</summary>
    public required SceneObject VisualObject { get; init; }
    public required ParticleEmitter AppearParticle { get; init; }

    /// <summary>Emotion that was shown last, or null.</summary>
    public CharacterEmotionController? EmotionController { get; private set; }

    /// <summary>
    /// Whether the figure greets after a change of clothes in the wardrobe. False for the figures in the village, which are busy.
    /// </summary>
    public bool CanRespondToClothesChange { get; set; }

    /// <summary>Whether the figure is still hidden because its appearance has not finished.</summary>
    public bool IsAppearing { get; private set; }

    /// <summary>
    /// Whether a copy of this neighbour is shown elsewhere, for example in a moment. The neighbour itself is then hidden, but continues its
    /// work or rest.
    /// </summary>
    public bool IsReplacedByDouble
    {
        get => VisualObject.Transform.Scale == Vector2.Zero;
        set
        {
            VisualObject.Transform.Scale = value ? Vector2.Zero : Vector2.One;
            Owner.Get<CharacterRequestIcon>()?.UpdateVisibility(); // hides or shows the wish together with the neighbour
        }
    }

    private CharacterRequest? Visitor => field ??= Owner.Get<CharacterRequest>();

    /// <summary>
    /// Walking clip for the neighbour's current goal. A rested neighbour walks happily to work, and wearily to the last of several tasks.
    /// It looks tired on its way to a rest station.
    /// </summary>
    private AnimationData Walk
    {
        get
        {
            if (Visitor?.CurrentBuildingForRequest is not { } goal) return Animations.WalkingAnimation;
            if (goal.BuildingData.BuildingType == BuildingType.RestStation) return Animations.TiredWalkAnimation;
            var (left, all) = (Visitor.ForestCharacter.RemainingRequestsToDo, ForestCharacter.CalculateRemainingRequestBase());
            if (left >= all) return Animations.GladWalkAnimation;
            return left == 1 && all > 2 ? Animations.WearyWalkAnimation : Animations.WalkingAnimation;
        }
    }

    public void PlayAnimation(string animationKey, bool playEmotion)
    {
        _greeting?.Stop();
        _PlayEmotion = playEmotion;
        Figure.Play(animationKey);
        DropEmotion();
    }

    public void PlayAnimation(AnimationData animationData, bool playEmotion)
    {
        _greeting?.Stop();
        _PlayEmotion = playEmotion;
        Figure.Play(animationData.AnimationKey);
        if (playEmotion) PlayEmotion(animationData.Emotion);
    }

    public void PlayEmotion(CharacterEmotions emotion)
    {
        if (!_PlayEmotion) return;
        DropEmotion();
        if (emotion == CharacterEmotions.None || !VisualObject.ActiveInScene) return;
        if (Scenes.The<PoolManager>()?.Pools.GetValueOrDefault(CharacterEmotionController.EMOTION_POOL_NAME) is not { } pool) return;
        EmotionController = pool.Spawn(Owner.Transform.WorldPosition).Get<CharacterEmotionController>()!;
        EmotionController.PlayEmotion(emotion, Owner.Transform);
    }

    public void PlayGreetingAnimation(bool playEmotion) => PlayAnimation(Animations.GreetingAnimation, playEmotion);

    public void PlayIdleAnimation(bool playEmotion) => PlayAnimation(Animations.GetRandomIdleAnimation(), playEmotion);

    public void PlayTiredAnimation(bool playEmotion) => PlayAnimation(Animations.TiredAnimation, playEmotion);

    public void PlayWalkingAnimation(bool playEmotion) => PlayAnimation(Walk, playEmotion);

    public void PlaySadAnimation(bool playEmotion) => PlayAnimation(Animations.SadAnimation, playEmotion);

    public void PlayTapHappyAnimation(bool playEmotion) => PlayAnimation(Animations.HappyTapAnimation, playEmotion);

    public void PlayHappyTapFinishAnimation(bool playEmotion) => PlayAnimation(Animations.HappyTapFinishAnimation, playEmotion);

    public void PlayGreetingAnimationOnce(bool playEmotion) => PlayAnimation(_GreetingAnimationOnce, playEmotion);

    /// <summary>
    /// Plays the greeting, then continues the previous clip. A neighbour that walks or rests doesn't greet, but shakes briefly. Copies of
    /// neighbours, which have no <see cref="CharacterRequest"/>, do the same.
    /// </summary>
    public void GreetInPassing()
    {
        _PlayEmotion = true;
        PlayOwnEmotion();
        if (Figure.Clip == FigureClips.Greet) return;
        if (Visitor?.State is null or CharacterState.GoingToRequest or CharacterState.Resting)
        {
            VisualObject.Shake(5);
            return;
        }
        _greeting?.Stop();
        var wasSad = Figure.Clip == Animations.SadAnimation.AnimationKey;
        // a sad neighbour continues with a neutral clip, so that it doesn't look sad directly after the greeting
        _greeting = Run(WaveAndGoOn(wasSad ? FigureClips.Idle : Figure.Clip));
    }

    /// <summary>Plays the emotion that belongs to the neighbour's greeting.</summary>
    public void PlayOwnEmotion() => PlayEmotion(Animations.GreetingAnimation.Emotion);

    public void PlayCurrentRequestAnimation() => PlayAnimation(_CurrentAnimationKey, true);

    /// <summary>
    /// Plays the clip for the neighbour's current state. Work and rest start their clips themselves, see
    /// <see cref="StartRequestAnimation"/>.
    /// </summary>
    public void HandleCharacterAnimation(CharacterRequest character)
    {
        if (character.IsAppearingFirstTime)
        {
            character.IsAppearingFirstTime = false;
            PlayAnimation(Animations.ArrivalAnimation, true);
            return;
        }
        switch (character.State)
        {
            case CharacterState.AskingRequest:
            case CharacterState.OnCooldown when character.ForestCharacter.RemainingRequestsToDo > 0:
                PlayIdleAnimation(true);
                break;
            case CharacterState.NeedsRest or CharacterState.OnCooldown:
                PlayTiredAnimation(true);
                break;
        }
    }

    /// <summary>Lets the neighbour appear at its building and plays the clip of its work or rest.</summary>
    public void StartRequestAnimation(string animationKey)
    {
        _CurrentAnimationKey = animationKey;
        ActivateAppearParticle(0, PlayCurrentRequestAnimation);
    }

    public void ActivateAppearParticle(float delay, Action? onAppear)
    {
        _appearing?.Stop();
        _appearing = Run(AppearCoroutine(delay, onAppear));
    }

    public IEnumerator<Wait> AppearCoroutine(float delay, Action? onCompleteAppear)
    {
        var mine = ++_appearance;
        Hide();
        AppearParticle.Owner.Active = false;
        if (delay > 0) yield return Wait.Seconds(delay);
        yield return Wait.Seconds(0.2f);
        AppearParticle.Owner.Active = true;
        AppearParticle.Play();
        yield return Wait.Seconds(0.12f);
        VisualObject.Active = true;
        IsAppearing = false;
        onCompleteAppear?.Invoke();
        if (mine != _appearance) yield break; // the callback may have started another appearance, which then replaces this one
        if (Visitor != null) HandleCharacterAnimation(Visitor);
        yield return Wait.Seconds(1);
        AppearParticle.Owner.Active = false;
    }

    /// <summary>Shows the small cloud around a neighbour that suddenly changes its place.</summary>
    public void ShowCloud()
    {
        if (Running && !IsAppearing) Run(Sparkle());
    }

    private IEnumerator<Wait> Sparkle()
    {
        var mine = _appearance;
        AppearParticle.Owner.Active = true;
        AppearParticle.Play();
        yield return Wait.Seconds(1.2f);
        if (mine == _appearance) AppearParticle.Owner.Active = false;
    }

    /// <summary>Hides the figure until its next appearance.</summary>
    public void Hide()
    {
        IsAppearing = true;
        VisualObject.Active = false;
    }

    /// <summary>Ends the running appearance and shows the figure at once.</summary>
    public void CancelAppearing()
    {
        if (!IsAppearing) return;
        _appearance++;
        _appearing?.Stop();
        IsAppearing = false;
        VisualObject.Active = true;
    }

    /// <summary>Blends the figure between its own colours (0) and white (1).</summary>
    public void SetFadeColor(float fadeValue)
    {
        if (Figure.Parameters == null && fadeValue <= 0) return;
        (Figure.Parameters ??= [])[SpriteParameters.Flash] = fadeValue;
        if (fadeValue <= 0) Figure.Parameters = null;
    }

    public void OnEndRequest() { }

    protected override void OnStarted() =>
        Listen(() => CharactersManager.OnCharacterClothesUpdated += OnDressed,
            () => CharactersManager.OnCharacterClothesUpdated -= OnDressed);

    protected override void OnDisabled()
    {
        CancelAppearing();
        DropEmotion();
    }

    private IEnumerator<Wait> WaveAndGoOn(string clip)
    {
        Figure.Play(FigureClips.Greet);
        while (Figure.Clip == FigureClips.Greet) yield return Wait.Frame;
        Figure.Play(clip);
    }

    private void OnDressed(string characterID)
    {
        if (!CanRespondToClothesChange || CharCustomizeController.Instance.OrNull()?.ForestCharacter?.ID != characterID) return;
        PlayGreetingAnimationOnce(true);
        PlayOwnEmotion();
    }

    private void DropEmotion()
    {
        // Emotions are pooled, so this one may already be over another neighbour's head.
        if (EmotionController is { } shown && shown.AttachedCharacter == Owner.Transform) shown.StopEmotion();
        EmotionController = null;
    }
}
