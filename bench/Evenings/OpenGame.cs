namespace Fernhallow.Bench;

/// <summary>A game that runs on a simulated computer.</summary>
/// <param name="States">The game's save files.</param>
/// <param name="Village">Content of the last save.</param>
/// <param name="Day">Date of the last save, as the computer's clock shows it.</param>
internal sealed record OpenGame(SavedStates States, SaveContent Village, DateTime Day);
