namespace Fernhallow;

/// <summary>Where on the stage of a story somebody stands.</summary>
public enum ScreenAlign
{
    Left,
    Center,
    Right,
    None,
}
