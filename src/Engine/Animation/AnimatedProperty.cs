namespace Fernhallow.Engine;

/// <summary>Property that a <see cref="ClipTrack"/> changes. Animation files write the names in lower case.</summary>
public enum AnimatedProperty
{
    Position,
    X,
    Y,
    Angle,
    Scale,
    Opacity,
    Tint,
    Depth,

    /// <summary>Whether the object is switched on: off for 0, on for any other value.</summary>
    Active,

    /// <summary>Sprite of a component that implements <see cref="IHasSprite"/>.</summary>
    Sprite,

    /// <summary>Label of a component that implements <see cref="IHasLabel"/>, such as <see cref="SpriteSelector"/>.</summary>
    Label,
}

/// <summary>Component that shows one sprite.</summary>
public interface IHasSprite
{
    Sprite? Sprite { get; set; }
}

/// <summary>Component that selects its content by the name of a label.</summary>
public interface IHasLabel
{
    string Label { get; set; }
}
