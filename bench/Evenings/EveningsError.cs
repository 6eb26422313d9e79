namespace Fernhallow.Bench;

/// <param name="Kind">The same for all that differ in their evenings only.</param>
/// <param name="Steps">The steps that led there.</param>
internal sealed record EveningsError(string Kind, string Message, IReadOnlyList<string> Steps);
