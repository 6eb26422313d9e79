namespace Fernhallow;

/// <summary>
/// Coins that jump out of a building and lie in front of it until the player taps them. They are drawn as the goods that the building
/// makes.
/// </summary>
public sealed class ClickableResource : Component, ITapped
{
    private const float JumpHeight = 0.4f;
    private const float SecondsOfReward = 2;

    private int _CoinsToGive;
    private bool _isCollected;

    public static event Action<ClickableResource>? OnClickResource;

    /// <summary>Smallest distance from the building at which the coins land, in world units.</summary>
    public float _MinRadius { get; init; } = 0.85f;
    public float _MaxRadius { get; init; } = 1;

    /// <summary>Seconds in which the coins grow to full size. The jump that follows takes the same time.</summary>
    public float _TimeMoving { get; init; } = 0.5f;

    /// <summary>Smallest angle of the jump, in degrees clockwise from straight up.</summary>
    public float _MinAngle { get; init; } = 90;
    public float _MaxAngle { get; init; } = 180;

    /// <summary>Sorting order during the jump, above all other objects.</summary>
    public int _SpawnSortingOrder { get; init; } = 100;
    public int _NormalSortingOrder { get; init; }
    public float _CircleScaleX { get; init; } = 1;
    public float _CircleScaleY { get; init; } = 1;
    public required TapArea _Collider { get; init; }
    public required SpriteRenderer _SpriteRenderer { get; init; }
    public FeedbackPlayer? _DisappearParticle { get; init; }

    public void Init(int coinsToGive, Vector2 startPosition, BuildingData buildingData)
    {
        (_CoinsToGive, _isCollected) = (coinsToGive, false);
        var place = Owner.Transform;
        Tweens.Kill(place);
        place.Scale = Vector2.Zero;
        place.WorldPosition = startPosition;
        _Collider.Enabled = _SpriteRenderer.Enabled = true;
        _SpriteRenderer.Sprite = buildingData.BuildingResourceData?.Icon;
        _SpriteRenderer.Order = _SpawnSortingOrder;
        var end = RandomCircle(startPosition, Dice.Float(_MinRadius, _MaxRadius), Dice.Float(_MinAngle, _MaxAngle));
        place.ScaleTo(1, _TimeMoving).With(Ease.Linear).OnComplete(() => Jump(startPosition, end));
    }

    public void OnTapped(Pointer pointer) => OnClick();

    public void OnClick()
    {
        if (_isCollected) return;
        _isCollected = true;
        _Collider.Enabled = _SpriteRenderer.Enabled = false;
        _DisappearParticle?.Play();
        Run(GiveRewards());
        OnClickResource.Raise(this);
    }

    /// <param name="ang">Degrees clockwise from straight up.</param>
    public Vector2 RandomCircle(Vector2 center, float radius, float ang)
    {
        var (sin, cos) = MathF.SinCos(ang * MathF.PI / 180);
        return center + new Vector2(sin * _CircleScaleX, cos * _CircleScaleY) * radius;
    }

    private void Jump(Vector2 from, Vector2 to)
    {
        var place = Owner.Transform;
        Tweens.To(place, () => 0f,
            progress => place.WorldPosition = Vector2.Lerp(from, to, progress) + new Vector2(0, JumpHeight * 4 * progress * (1 - progress)),
            1, _TimeMoving)
            .With(Ease.Linear).OnComplete(() => _SpriteRenderer.Order = _NormalSortingOrder);
    }

    private IEnumerator<Wait> GiveRewards()
    {
        Rewards.Give(Reward.Coins(_CoinsToGive), from: Owner);
        yield return Wait.Seconds(SecondsOfReward);
        PoolManager.Instance.GetPrefabPool(PoolKeys.ClickableResource).Despawn(Owner);
    }
}
