namespace Fernhallow.Bench;

/// <summary>An error that an <see cref="EveningsSimulation"/> has found.</summary>
/// <param name="Kind">The message without the numbers of days, so that similar errors are counted together.</param>
/// <param name="Steps">Descriptions of all steps up to the error.</param>
internal sealed record EveningsError(string Kind, string Message, IReadOnlyList<string> Steps);
