namespace Fernhallow;

/// <summary>Look of an actor: the parts that change, and their new sprites, colours and positions.</summary>
public sealed class CharacterVisualConfigurationData : DataAsset
{
    public int id { get; init; }
    public BodyConfigMask influence { get; init; }
    public string configurationName { get; init; } = "";
    public string uniqueId { get; init; } = "";
    public string tag { get; init; } = "";
    public List<VisualConfigurationChunkData> configurationChunks { get; init; } = [];
}

/// <summary>Sprite with its colour and its place relative to its parent.</summary>
public class VisualConfigurationExtraObject
{
    public Sprite? sprite { get; init; }
    public int sortingOrder { get; init; }
    public Vector2 positionOffSet { get; init; }

    /// <summary>Rotation in degrees.</summary>
    public float rotationOffset { get; init; }
    public Vector2 localScale { get; init; } = Vector2.One;
    public SerializableColor color { get; init; } = Color.White;
}

/// <summary>New look of one part of an actor, and sprites that are added to the part.</summary>
public sealed class VisualConfigurationChunkData : VisualConfigurationExtraObject
{
    public string targetGameObjectName { get; init; } = "";
    public bool enabled { get; init; } = true;
    public List<VisualConfigurationExtraObject> extraObjects { get; init; } = [];
}
