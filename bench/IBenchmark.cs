namespace Fernhallow.Bench;

/// <summary>A benchmark. The program finds all classes with this interface.</summary>
public interface IBenchmark
{
    /// <summary>Name of the benchmark on the command line.</summary>
    string Name { get; }

    /// <summary>The result that is expected.</summary>
    string Goal { get; }

    /// <summary>Runs the benchmark, and returns its result in one line.</summary>
    string Measure();
}
