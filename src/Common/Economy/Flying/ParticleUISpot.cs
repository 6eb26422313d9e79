namespace Fernhallow;

/// <summary>A named place on the screen from which, or to which, rewards fly. It is known while it is enabled.</summary>
public sealed class ParticleUISpot : Component
{
    private static readonly Dictionary<string, ParticleUISpot> _spotsDictionary = [];
    private static readonly ResetAtRestart _reset = new(_spotsDictionary.Clear);

    public static IReadOnlyDictionary<string, ParticleUISpot> SpotsDictionary => _spotsDictionary;

    public string Id { get; set; } = "";

    /// <summary>The counter that the spot belongs to, if any.</summary>
    public CurrencyUI? CurrencyUIReference { get => field ??= Owner.GetAbove<CurrencyUI>(); set; }

    /// <summary>Sees the spot; spots on menus that lie over everything need none.</summary>
    public Camera? CameraReference { get; set; }

    public Vector2 PositionReference => Owner.Transform.ToWorld(Owner.Transform.Bounds.Center);

    /// <summary>The thing on the screen that is the spot with an id now, if any.</summary>
    public static SceneObject? Find(string id) => _spotsDictionary.GetValueOrDefault(id)?.Owner;

    /// <summary>The enabled spot with an id; there must be one.</summary>
    public static ParticleUISpot GetSpotById(string id) =>
        _spotsDictionary.GetValueOrDefault(id) ?? throw new KeyNotFoundException($"There is no particle spot \"{id}\" on the screen.");

    protected override void OnEnabled()
    {
        if (!_spotsDictionary.TryAdd(Id, this)) Log.Error($"{this}: there is a particle spot \"{Id}\" already.");
    }

    // A second spot of the same id never got in: it must not take the first one out.
    protected override void OnDisabled()
    {
        if (_spotsDictionary.GetValueOrDefault(Id) == this) _spotsDictionary.Remove(Id);
    }
}
