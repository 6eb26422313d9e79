namespace Fernhallow;

/// <summary>Clothes of a speaker, as a list of names.</summary>
public sealed class ActorDressData : DataAsset
{
    public List<string> visualConfigNames { get; init; } = [];
}

/// <summary>Clothes that a speaker wears on certain dates.</summary>
public sealed class ActorDressDataEvent
{
    public string eventName { get; init; } = "";
    public required ActorDressData dressData { get; init; }
    public NDateModifier dateModifier { get; init; } = new();

    public bool IsAvailable(DateTime currentTime) => dateModifier.TimeInRange(currentTime);
}

public sealed class ActorDressDataCollection : DataAsset
{
    public required ActorDressData defaultDressData { get; init; }
    public List<ActorDressDataEvent> dressDataEvents { get; init; } = [];

    /// <summary>Returns the clothes for this date. If several events match, the first one counts.</summary>
    public ActorDressData GetCurrentEvent(DateTime currentTime) =>
        dressDataEvents.Find(e => e.IsAvailable(currentTime))?.dressData ?? defaultDressData;
}
