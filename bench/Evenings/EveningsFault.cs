namespace Fernhallow.Bench;

/// <param name="Kind">The same for all that differ in their evenings only.</param>
/// <param name="Story">The steps that led there.</param>
internal sealed record EveningsFault(string Kind, string Words, IReadOnlyList<string> Story);
