namespace Fernhallow;

public enum CameraActionType
{
    Zoom,
    Move,
}

/// <summary>One step of a <see cref="CameraSequence"/>.</summary>
public sealed class CameraAction
{
    public CameraActionType Type { get; set; }
    public Vector2 Position { get; set; }

    /// <summary>Object to move to, instead of <see cref="Position"/>. Its position is read when the step begins.</summary>
    public Transform? Target { get; set; }
    public float ZoomTarget { get; set; }
    public float minActionTime { get; set; } = 0.3f;
    public float ActionTime { get; set; }
    public Ease EaseType { get; set; } = Ease.Linear;
}

public sealed class CameraSequence : DataAsset
{
    public List<CameraAction> Sequence { get; set; } = [];
}
