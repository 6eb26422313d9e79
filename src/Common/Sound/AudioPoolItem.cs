namespace Fernhallow;

/// <summary>A source that is made once and used again, and what is about to happen to it. Whoever takes or stops it cancels that.</summary>
public class AMusicItem
{
    /// <param name="name">Of the object that carries the source.</param>
    /// <param name="parent">Where it belongs.</param>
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

    /// <summary>At which its sound began, and to which it comes back.</summary>
    internal float Volume { get; set; }

    /// <summary>It fades, and is over then.</summary>
    internal bool IsFadingOut { get; set; }

    /// <summary>Moved under another object: it belongs there now and is never free again.</summary>
    public bool IsReparented { get; set; }

    /// <summary>Ends the sound after its length.</summary>
    public Routine? StopRoutine { get; internal set; }

    /// <summary>Ends it softly.</summary>
    public Routine? FadeRoutine { get; internal set; }

    /// <summary>It fades when another sound takes over.</summary>
    internal bool FadesAtExit { get; set; }

    /// <summary>Home again, and to the origin.</summary>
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

    /// <summary>What is about to happen to it.</summary>
    public Routine? Routine => StopRoutine ?? FadeRoutine;

    public float Unimportance { get; set; } = float.MaxValue;
}

/// <summary>A group of the mixer, and the ramp that changes its level now.</summary>
public sealed class TrackInfo
{
    public string Name { get; init; } = "";
    public required SoundGroup Group { get; init; }
    public Routine? TrackFader { get; set; }
}
