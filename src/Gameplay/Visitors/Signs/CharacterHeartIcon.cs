namespace Fernhallow;

/// <param name="Value">Highest fill level of the heart, from 0 to 1, at which it has this colour.</param>
public readonly record struct HeartColor(Color Color, float Value);

/// <summary>
/// Heart over a neighbour's head that fills while the player pets the neighbour. A pointing hand appears whenever the player pauses.
/// </summary>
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

    /// <summary>
    /// Seconds after the last tap in which another tap still pets the neighbour, instead of selecting the house behind it.
    /// </summary>
    private const float SecondsToLinger = 1.2f;

    private bool _HasBeenPetFirstTime;
    private bool _isWishing;
    private Routine? _hand;
    private Routine? _lingering;
    private TapArea? _stroked;

    /// <summary>Colours of the heart by fill level, in ascending order.</summary>
    public IReadOnlyList<HeartColor> _HeartColors { get; init; } =
        [new(new Color(1, 0.8f, 0.8f), 0.35f), new(new Color(1, 0.9f, 0.9f), 0.7f), new(Color.White, 1)];

    public float _TimeToReappearHand { get; init; } = 0.5f;

    /// <summary>Feedback when the wish appears, and for taps after the heart is full.</summary>
    public FeedbackPlayer? _InitFeedback { get; private set; }
    /// <summary>Feedback for each tap that fills the heart.</summary>
    public FeedbackPlayer? _TapFeedback { get; private set; }
    /// <summary>Feedback when the heart is full.</summary>
    public FeedbackPlayer? _EndFeedback { get; private set; }

    /// <summary>Whether the player has ever filled a heart.</summary>
    private static bool IsKnown
    {
        get => SaveManager.GetPersistentVariable("Tutorial", "hasFilledHeart", false);
        set => SaveManager.SetPersistentVariable("Tutorial", "hasFilledHeart", value);
    }

    /// <summary>Whether the heart has just been filled. Further taps still count as petting, so the next wish is not shown yet.</summary>
    internal bool IsFull => _stroked is { Enabled: true };

    private VisitorIcons? Icons => Require<CharacterRequestIcon>().Icons;

    /// <summary>Shows a few more hearts if the player continues to tap after the heart is full.</summary>
    /// <returns>False if the tap doesn't count as petting.</returns>
    internal bool TryStroke()
    {
        if (!IsFull) return false;
        _InitFeedback!.Play();
        Linger();
        return true;
    }

    public void OnCharacterPet(float currentValue, float maxValue)
    {
        if (Icons is not { } visitorIcons) return;
        Prepare(visitorIcons);
        if (!_HasBeenPetFirstTime)
        {
            _HasBeenPetFirstTime = true;
            (visitorIcons.Heart.Active, visitorIcons.Request.Active) = (true, false);
        }
        var fill = maxValue <= 0 ? 1 : currentValue / maxValue;
        visitorIcons.Fill.Get<Image>()!.FillAmount = fill;
        _TapFeedback!.Play();
        SetHeartColor(fill);
        _hand?.Stop();
        visitorIcons.Hand.Active = visitorIcons.StrokeAdvice.Active = false;
        if (currentValue >= maxValue)
        {
            _EndFeedback!.Play();
            visitorIcons.Heart.Active = _HasBeenPetFirstTime = false;
            if (!IsKnown) IsKnown = true;
            Linger();
            return;
        }
        _hand = Run(ShowHandAgain(visitorIcons.Hand));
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
        var visitorIcons = Require<CharacterRequestIcon>().CreateIcons();
        visitorIcons.Hand.Active = wishes;
        visitorIcons.StrokeAdvice.Active = wishes && !IsKnown;
        if (!wishes)
        {
            _hand?.Stop();
            // hides the heart even if it isn't full, because the neighbour may have given up its wish
            visitorIcons.Heart.Active = _HasBeenPetFirstTime = false;
            return;
        }
        Prepare(visitorIcons);
        visitorIcons.Heart.Active = false;
        _InitFeedback!.Play();
    }

    private void Prepare(VisitorIcons icons)
    {
        if (_InitFeedback != null) return;
        var height = 0.62f * (Owner.Get<CharacterRequest>()?.AnimatorController?.Figure.Size ?? 1);
        Owner.Children.Add(new SceneObject("Hearts") { Position = new Vector2(0, height), Components = { _hearts } });
        _stroked = new TapArea { Rect = new RectF(new Vector2(-0.3f, -0.04f), new Vector2(0.3f, height + 0.65f)), Enabled = false };
        var place = new SceneObject("Stroked") { Components = { _stroked, new MoreStrokes { Heart = this } } };
        place.Transform.Depth = -1; // so that a tap strokes the neighbour, and doesn't open the house behind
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

        public void OnTapped(Pointer pointer) => Heart.TryStroke();
    }
}
