namespace Fernhallow.Engine;

/// <summary>The weights of the game's font.</summary>
public enum FontWeight
{
    SemiBold = 600,
    Bold = 700,
    ExtraBold = 800,
}
