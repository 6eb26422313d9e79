namespace Fernhallow.Engine;

/// <summary>Opacity and touch settings for an object and all its descendants.</summary>
public sealed class Group : Component, IHasOpacity
{
    /// <summary>Opacity from 0 to 1. At 0, the objects are not drawn and don't react to touches.</summary>
    public float Opacity { get; set; } = 1;

    /// <summary>Whether the controls in the group can be used. If not, they look disabled.</summary>
    public bool Interactable { get; set; } = true;

    /// <summary>Whether the objects accept touches. If not, touches reach the objects behind them.</summary>
    public bool BlocksTouches { get; set; } = true;

    /// <summary>Whether the settings of all groups above this one are ignored.</summary>
    public bool IgnoreParents { get; set; }
}
