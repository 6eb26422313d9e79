namespace Fernhallow;

/// <summary>Place of an actor on the stage of a story scene.</summary>
public enum ScreenAlign
{
    Left,
    Center,
    Right,
    None,
}
