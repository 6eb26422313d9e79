namespace Fernhallow;

/// <summary>A place in the background of a scene.</summary>
public sealed class NBackgroundPointData
{
    public string instanceId { get; set; } = "";
    public string name { get; set; } = "";
    public Vector2 localPosition { get; set; }

    /// <summary>In degrees.</summary>
    public float rotation { get; set; }
    public Vector2 scale { get; set; } = Vector2.One;

    /// <summary>A point gets its id when it is first asked for.</summary>
    public Guid InstanceId
    {
        get
        {
            if (instanceId.Length == 0) instanceId = Guid.NewGuid().ToString();
            return Guid.Parse(instanceId);
        }
    }
}
