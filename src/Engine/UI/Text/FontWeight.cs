namespace Fernhallow.Engine;

/// <summary>Weights in which the game's font exists.</summary>
public enum FontWeight
{
    SemiBold = 600,
    Bold = 700,
    ExtraBold = 800,
}
