namespace Fernhallow;

/// <param name="Value">Up to this filling the heart has the colour.</param>
public readonly record struct HeartColor(Color Color, float Value);

/// <summary>Fills a heart while a neighbour is stroked. A hand shows the way whenever nobody strokes.</summary>
public sealed class CharacterHeartIcon : Component
{
    private readonly ParticleEmitter _hearts = new()
    {
        Sprite = Sprites.Get("fx-heart"),
        SortingLayer = SceneryLayers.UI,
        Rate = 0,
        SpawnRadius = new Vector2(0.2f, 0.06f),
        Direction = 90,
        Spread = 110,
        Speed = (0.5f, 1),
        Acceleration = new Vector2(0, -0.7f),
        Lifetime = (0.7f, 1.2f),
        Width = (0.07f, 0.13f),
        EndScale = 0.4f,
    };

    /// <summary>So long after the last stroke one more tap is meant for the neighbour, and not for the house behind it.</summary>
    private const float SecondsToLinger = 1.2f;

    private bool _HasBeenPetFirstTime;
    private bool _isWishing;
    private Routine? _hand;
    private Routine? _lingering;
    private TapArea? _stroked;

    /// <summary>The first that reaches the filling counts.</summary>
    public IReadOnlyList<HeartColor> _HeartColors { get; init; } =
        [new(new Color(1, 0.8f, 0.8f), 0.35f), new(new Color(1, 0.9f, 0.9f), 0.7f), new(Color.White, 1)];

    public float _TimeToReappearHand { get; init; } = 0.5f;

    /// <summary>When the wish comes up, at each stroke, and after the last one.</summary>
    public FeedbackPlayer? _InitFeedback { get; private set; }
    public FeedbackPlayer? _TapFeedback { get; private set; }
    public FeedbackPlayer? _EndFeedback { get; private set; }

    /// <summary>Whether the player has ever filled a heart.</summary>
    private static bool IsKnown
    {
        get => SaveManager.GetPersistentVariable("Tutorial", "hasFilledHeart", false);
        set => SaveManager.SetPersistentVariable("Tutorial", "hasFilledHeart", value);
    }

    /// <summary>The player has filled the heart, and the hand may go on for a while: the next wish waits so long.</summary>
    internal bool IsFull => _stroked is { Enabled: true };

    private VisitorIcons? Icons => Require<CharacterRequestIcon>().Icons;

    /// <summary>Whoever goes on stroking gets a few more hearts, as long as the taps come quickly.</summary>
    /// <returns>False for a tap that is meant otherwise.</returns>
    internal bool TakesStroke()
    {
        if (!IsFull) return false;
        _InitFeedback!.Play();
        Linger();
        return true;
    }

    public void OnCharacterPet(float currentValue, float maxValue)
    {
        if (Icons is not { } signs) return;
        Prepare(signs);
        if (!_HasBeenPetFirstTime)
        {
            _HasBeenPetFirstTime = true;
            (signs.Heart.Active, signs.Request.Active) = (true, false);
        }
        var fill = maxValue <= 0 ? 1 : currentValue / maxValue;
        signs.Fill.Get<Image>()!.FillAmount = fill;
        _TapFeedback!.Play();
        SetHeartColor(fill);
        _hand?.Stop();
        signs.Hand.Active = signs.StrokeAdvice.Active = false;
        if (currentValue >= maxValue)
        {
            _EndFeedback!.Play();
            signs.Heart.Active = _HasBeenPetFirstTime = false;
            if (!IsKnown) IsKnown = true;
            Linger();
            return;
        }
        _hand = Run(ShowHandAgain(signs.Hand));
    }

    public void SetHeartColor(float fillValue)
    {
        foreach (var color in _HeartColors)
        {
            if (color.Value < fillValue) continue;
            Icons?.Fill.Get<Image>()!.Tint = color.Color;
            return;
        }
    }

    protected override void OnCreated()
    {
        var neighbour = Require<CharacterRequest>();
        neighbour.OnCharacterPet += OnCharacterPet;
        neighbour.OnCharacterInit += OnWish;
        neighbour.OnCharacterUpdate += OnWish;
    }

    protected override void OnDisabled()
    {
        _HasBeenPetFirstTime = _isWishing = false;
        _stroked?.Enabled = false;
    }

    private void OnWish(ForestCharacter character)
    {
        var wishes = character.CurrentCharacterState == (int)CharacterState.Pet;
        if (wishes == _isWishing) return;
        _isWishing = wishes;
        var signs = Require<CharacterRequestIcon>().CreateIcons();
        signs.Hand.Active = wishes;
        signs.StrokeAdvice.Active = wishes && !IsKnown;
        if (!wishes)
        {
            _hand?.Stop();
            signs.Heart.Active = _HasBeenPetFirstTime = false; // it may have given up halfway
            return;
        }
        Prepare(signs);
        signs.Heart.Active = false;
        _InitFeedback!.Play();
    }

    private void Prepare(VisitorIcons icons)
    {
        if (_InitFeedback != null) return;
        var height = 0.62f * (Owner.Get<CharacterRequest>()?.AnimatorController?.Figure.Size ?? 1);
        Owner.Children.Add(new SceneObject("Hearts") { Position = new Vector2(0, height), Components = { _hearts } });
        _stroked = new TapArea { Rect = new RectF(new Vector2(-0.3f, -0.04f), new Vector2(0.3f, height + 0.65f)), Enabled = false };
        var place = new SceneObject("Stroked") { Components = { _stroked, new MoreStrokes { Heart = this } } };
        place.Transform.Depth = -1; // before the house
        Owner.Children.Add(place);
        Owner.Components.Add(_InitFeedback = new FeedbackPlayer { Steps = { new ParticleStep { Emitter = _hearts, Burst = 2 } } });
        Owner.Components.Add(_TapFeedback = new FeedbackPlayer
        {
            Steps = { new ScaleStep { Target = icons.Heart, To = new Vector2(1.25f), Seconds = 0.25f, ReturnsToStart = true } },
        });
        Owner.Components.Add(_EndFeedback = new FeedbackPlayer { Steps = { new ParticleStep { Emitter = _hearts, Burst = 9 } } });
    }

    private IEnumerator<Wait> ShowHandAgain(SceneObject hand)
    {
        yield return Wait.Seconds(_TimeToReappearHand);
        hand.Active = true;
    }

    private void Linger()
    {
        _lingering?.Stop();
        _lingering = Run(TakeTaps());
    }

    private IEnumerator<Wait> TakeTaps()
    {
        _stroked!.Enabled = true;
        yield return Wait.Seconds(SecondsToLinger);
        _stroked.Enabled = false;
        Require<CharacterRequestIcon>().ShowState();
    }

    private sealed class MoreStrokes : Component, ITapped
    {
        public required CharacterHeartIcon Heart { get; init; }

        public void OnTapped(Pointer pointer) => Heart.TakesStroke();
    }
}
