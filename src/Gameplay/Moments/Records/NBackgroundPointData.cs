namespace Fernhallow;

/// <summary>Possible place of an actor in the background of a scene.</summary>
public sealed class NBackgroundPointData
{
    public string instanceId { get; set; } = "";
    public string name { get; set; } = "";
    public Vector2 localPosition { get; set; }

    /// <summary>Rotation in degrees.</summary>
    public float rotation { get; set; }
    public Vector2 scale { get; set; } = Vector2.One;

    /// <summary>Id of the place. It is created when it is read for the first time.</summary>
    public Guid InstanceId
    {
        get
        {
            if (instanceId.Length == 0) instanceId = Guid.NewGuid().ToString();
            return Guid.Parse(instanceId);
        }
    }
}
