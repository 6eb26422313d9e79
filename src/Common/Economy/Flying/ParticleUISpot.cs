namespace Fernhallow;

/// <summary>A named place on the screen where flying rewards start or land. It can be found while it is enabled.</summary>
public sealed class ParticleUISpot : Component
{
    private static readonly Dictionary<string, ParticleUISpot> _spotsDictionary = [];
    private static readonly ResetAtRestart _reset = new(_spotsDictionary.Clear);

    public static IReadOnlyDictionary<string, ParticleUISpot> SpotsDictionary => _spotsDictionary;

    public string Id { get; set; } = "";

    /// <summary>The counter that contains this spot, or null.</summary>
    public CurrencyUI? CurrencyUIReference { get => field ??= Owner.GetAbove<CurrencyUI>(); set; }

    /// <summary>Camera that shows the spot. Null if the spot's canvas is drawn without a camera.</summary>
    public Camera? CameraReference { get; set; }

    public Vector2 PositionReference => Owner.Transform.ToWorld(Owner.Transform.Bounds.Center);

    /// <summary>Returns the object of the enabled spot with this id, or null.</summary>
    public static SceneObject? Find(string id) => _spotsDictionary.GetValueOrDefault(id)?.Owner;

    /// <summary>Returns the enabled spot with this id. Throws an exception if there is none.</summary>
    public static ParticleUISpot GetSpotById(string id) =>
        _spotsDictionary.GetValueOrDefault(id) ?? throw new KeyNotFoundException($"There is no particle spot \"{id}\" on the screen.");

    protected override void OnEnabled()
    {
        if (!_spotsDictionary.TryAdd(Id, this)) Log.Error($"{this}: there is a particle spot \"{Id}\" already.");
    }

    // Only a registered spot is removed. If two spots have the same id, only the first of them was registered.
    protected override void OnDisabled()
    {
        if (_spotsDictionary.GetValueOrDefault(Id) == this) _spotsDictionary.Remove(Id);
    }
}
