namespace Fernhallow.Bench;

/// <summary>One measured figure. Every class of this kind is found by itself.</summary>
public interface IBenchmark
{
    /// <summary>What stands on the command line.</summary>
    string Name { get; }

    /// <summary>What it should be.</summary>
    string Goal { get; }

    /// <summary>Measures, and tells the result in one line.</summary>
    string Measure();
}
