namespace Fernhallow;

/// <summary>
/// Plays what a neighbour does and feels, by the name of the occasion. Arriving and leaving go through one sequence: it is gone, a little
/// cloud, and there it stands.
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

    /// <summary>Everything of the figure that can be seen.</summary>
    public required SceneObject VisualObject { get; init; }
    public required ParticleEmitter AppearParticle { get; init; }

    /// <summary>The emotion that shows now.</summary>
    public CharacterEmotionController? EmotionController { get; private set; }

    /// <summary>Greets when the wardrobe has dressed it. Those who stand in the village have other things to do.</summary>
    public bool CanRespondToClothesChange { get; set; }

    /// <summary>It can't be seen yet.</summary>
    public bool IsAppearing { get; private set; }

    /// <summary>A double stands in for it elsewhere, and nobody is seen twice. What it does goes on.</summary>
    public bool IsReplacedByDouble
    {
        get => VisualObject.Transform.Scale == Vector2.Zero;
        set
        {
            VisualObject.Transform.Scale = value ? Vector2.Zero : Vector2.One;
            Owner.Get<CharacterRequestIcon>()?.UpdateVisibility(); // no wish hangs over an empty place
        }
    }

    private CharacterRequest? Visitor => field ??= Owner.Get<CharacterRequest>();

    /// <summary>Whoever has rested skips to work, and hangs its head when it is the last of many. To its rest it drags its feet.</summary>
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

    /// <summary>Waves and goes on with what it does. Whoever walks or rests, and a double, only gives a nod.</summary>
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
        _greeting = Run(WaveAndGoOn(wasSad ? FigureClips.Idle : Figure.Clip)); // new clothes are enjoyed first
    }

    /// <summary>What it feels whenever it greets somebody.</summary>
    public void PlayOwnEmotion() => PlayEmotion(Animations.GreetingAnimation.Emotion);

    public void PlayCurrentRequestAnimation() => PlayAnimation(_CurrentAnimationKey, true);

    /// <summary>Plays what fits to what the neighbour is about to do. Work and rest have clips of their own.</summary>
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

    /// <summary>Appears at its work, or where it rests, and begins.</summary>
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
        if (mine != _appearance) yield break; // what comes next begins with an appearance of its own
        if (Visitor != null) HandleCharacterAnimation(Visitor);
        yield return Wait.Seconds(1);
        AppearParticle.Owner.Active = false;
    }

    /// <summary>Lets it be seen that somebody is suddenly here.</summary>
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

    /// <summary>Out of sight until it appears.</summary>
    public void Hide()
    {
        IsAppearing = true;
        VisualObject.Active = false;
    }

    /// <summary>Whoever is called away before it has appeared is there at once.</summary>
    public void CancelAppearing()
    {
        if (!IsAppearing) return;
        _appearance++;
        _appearing?.Stop();
        IsAppearing = false;
        VisualObject.Active = true;
    }

    /// <summary>From its own colours, 0, to a white shape, 1.</summary>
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
        // Its picture may be over some other head by now.
        if (EmotionController is { } shown && shown.AttachedCharacter == Owner.Transform) shown.StopEmotion();
        EmotionController = null;
    }
}
