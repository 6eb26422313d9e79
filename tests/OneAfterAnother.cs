// The engine keeps the running game in static fields, so the tests of a process must run one after another.
[assembly: Xunit.v3.Parallelization(Mode = Xunit.Sdk.ParallelMode.None)]
