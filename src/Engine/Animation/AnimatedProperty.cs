namespace Fernhallow.Engine;

/// <summary>What a track of a clip changes. In clip texts the names stand in lower case.</summary>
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

    /// <summary>The object's own switch: on when the value is not 0.</summary>
    Active,

    /// <summary>The picture of the sprite, or of whatever else shows one.</summary>
    Sprite,

    /// <summary>The label of the <see cref="SpriteSelector"/>, or of whatever else has one.</summary>
    Label,
}

/// <summary>Something that shows one picture.</summary>
public interface IHasSprite
{
    Sprite? Sprite { get; set; }
}

/// <summary>Something that shows what a word names.</summary>
public interface IHasLabel
{
    string Label { get; set; }
}
