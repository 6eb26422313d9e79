namespace Fernhallow;

/// <summary>One look: which parts of an actor change, and into what.</summary>
public sealed class CharacterVisualConfigurationData : DataAsset
{
    public int id { get; init; }
    public BodyConfigMask influence { get; init; }
    public string configurationName { get; init; } = "";
    public string uniqueId { get; init; } = "";
    public string tag { get; init; } = "";
    public List<VisualConfigurationChunkData> configurationChunks { get; init; } = [];
}

/// <summary>How a sprite looks and lies. Places and turns are those on its parent.</summary>
public class VisualConfigurationExtraObject
{
    public Sprite? sprite { get; init; }
    public int sortingOrder { get; init; }
    public Vector2 positionOffSet { get; init; }

    /// <summary>In degrees.</summary>
    public float rotationOffset { get; init; }
    public Vector2 localScale { get; init; } = Vector2.One;
    public SerializableColor color { get; init; } = Color.White;
}

/// <summary>One part of an actor, and what is added to it.</summary>
public sealed class VisualConfigurationChunkData : VisualConfigurationExtraObject
{
    public string targetGameObjectName { get; init; } = "";
    public bool enabled { get; init; } = true;
    public List<VisualConfigurationExtraObject> extraObjects { get; init; } = [];
}
