namespace Fernhallow;

/// <summary>
/// A sound source that is created once and then reused. Its planned stop or fade is cancelled when the source is stopped or plays another
/// sound.
/// </summary>
public class AMusicItem
{
    /// <param name="name">Name of the object with the source.</param>
    /// <param name="parent">The object to which the source returns before it is reused.</param>
    public AMusicItem(string name, Transform parent)
    {
        Parent = parent;
        SceneObject = new SceneObject(name) { Components = { AudioSource } };
        parent.Owner.Children.Add(SceneObject);
    }

    public bool Playing { get; set; }
    public SceneObject SceneObject { get; }
    public Transform Parent { get; }
    public SoundSource AudioSource { get; } = new();
    public ulong ID { get; set; }

    /// <summary>The volume at which the sound was started. After a pause, the sound returns to it.</summary>
    internal float Volume { get; set; }

    /// <summary>Whether the sound is fading out, and will be stopped then.</summary>
    internal bool IsFadingOut { get; set; }

    /// <summary>Whether the source was moved to another object. It belongs to that object from then on, and is never reused.</summary>
    public bool IsReparented { get; set; }

    /// <summary>Stops the sound when its length has passed.</summary>
    public Routine? StopRoutine { get; internal set; }

    /// <summary>Fades the sound in or out.</summary>
    public Routine? FadeRoutine { get; internal set; }

    /// <summary>Whether the sound fades out when another one replaces it.</summary>
    internal bool FadesAtExit { get; set; }

    /// <summary>Moves the source back to its parent and to the origin.</summary>
    public void ResetTransform()
    {
        SceneObject.SetParent(Parent.Owner, keepWorld: false);
        (SceneObject.Transform.WorldPosition, SceneObject.Transform.Angle) = (Vector2.Zero, 0);
    }

    internal void CancelPending()
    {
        StopRoutine?.Stop();
        FadeRoutine?.Stop();
        StopRoutine = FadeRoutine = null;
    }
}

/// <summary>A source for effects or for music.</summary>
public sealed class AudioPoolItem(string name, Transform parent) : AMusicItem(name, parent)
{
    public Transform Transform => SceneObject.Transform;

    /// <summary>The planned stop or fade of the source.</summary>
    public Routine? Routine => StopRoutine ?? FadeRoutine;

    public float Unimportance { get; set; } = float.MaxValue;
}

/// <summary>A group of the mixer, and the routine that is changing its volume.</summary>
public sealed class TrackInfo
{
    public string Name { get; init; } = "";
    public required SoundGroup Group { get; init; }
    public Routine? TrackFader { get; set; }
}
