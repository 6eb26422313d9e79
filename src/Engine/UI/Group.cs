namespace Fernhallow.Engine;

/// <summary>Opacity and touches for an object and everything below it.</summary>
public sealed class Group : Component, IHasOpacity
{
    /// <summary>At 0 nothing below is drawn, or touched.</summary>
    public float Opacity { get; set; } = 1;

    /// <summary>False greys out and silences all controls below.</summary>
    public bool Interactable { get; set; } = true;

    /// <summary>False lets touches through to what lies behind.</summary>
    public bool BlocksTouches { get; set; } = true;

    /// <summary>What groups above say does not count for this one.</summary>
    public bool IgnoreParents { get; set; }
}
