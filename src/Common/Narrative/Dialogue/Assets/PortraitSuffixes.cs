namespace Fernhallow;

/// <summary>The moods that every speaker has. The name of each member is the end of a portrait's name.</summary>
public enum PortraitSuffixes
{
    None = -1,
    _Neutral,
    _Thinking,
    _Loving,
    _Sad,
    _Ashamed,
    _Surprised,
}
