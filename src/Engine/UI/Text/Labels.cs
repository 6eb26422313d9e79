namespace Fernhallow.Engine;

/// <summary>All labels that await their layout.</summary>
public static class Labels
{
    /// <summary>Lays out labels of hidden windows while nothing else is to do, for about this long.</summary>
    /// <returns>False when none is left.</returns>
    public static bool PrepareIdle(TimeSpan budget) => false;
}
