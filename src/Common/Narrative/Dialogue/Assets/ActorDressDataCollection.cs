namespace Fernhallow;

/// <summary>What an actor wears: names of its looks.</summary>
public sealed class ActorDressData : DataAsset
{
    public List<string> visualConfigNames { get; init; } = [];
}

/// <summary>What it wears on some dates.</summary>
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

    /// <summary>Of several events the first one counts.</summary>
    public ActorDressData GetCurrentEvent(DateTime currentTime) =>
        dressDataEvents.Find(e => e.IsAvailable(currentTime))?.dressData ?? defaultDressData;
}
