// The engine keeps one game a process in statics: the tests of a process run one after another.
[assembly: Xunit.v3.Parallelization(Mode = Xunit.Sdk.ParallelMode.None)]
