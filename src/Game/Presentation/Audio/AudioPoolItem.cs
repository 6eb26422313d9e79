namespace Fernhallow.Presentation;

/// <summary>A source of the pool, and what is about to happen to it. Whoever takes or stops it cancels that.</summary>
public sealed class AudioPoolItem(SceneObject thing, SoundSource source)
{
    public SceneObject SceneObject { get; } = thing;
    public SoundSource AudioSource { get; } = source;
    public bool Playing { get; set; }
    public ulong ID { get; set; }

    /// <summary>Moved under another object: it belongs there now and is never free again.</summary>
    public bool Moved { get; set; }

    /// <summary>It fades when another sound takes over.</summary>
    internal bool FadesAtExit { get; set; }

    internal Routine? Pending { get; set; }

    internal void CancelPending()
    {
        Pending?.Stop();
        Pending = null;
    }
}
