namespace Fernhallow.Tests;

/// <summary>Watches for neighbours that stand still for good, although nobody but they themselves could go on.</summary>
internal sealed class IdleNeighbourDetector
{
    /// <summary>In seconds without a window, a question or a lesson. A pause between two tasks takes 5.</summary>
    private const float MaxIdleSeconds = 60;

    private readonly Dictionary<string, (CharacterState State, string Until, float Since)> _seen = [];
    private float _watched;

    internal string? Found { get; private set; }

    internal void Update(float played)
    {
        _watched += played;
        foreach (var neighbour in CharactersManager.Instance!.CharactersInScene)
        {
            var (state, until) = (neighbour.State, neighbour.FinishTaskDate);
            if (!_seen.TryGetValue(neighbour.CharacterID, out var before) || before.State != state || before.Until != until)
                _seen[neighbour.CharacterID] = before = (state, until, _watched);
            if (_watched - before.Since > MaxIdleSeconds
                && state is (CharacterState.None or CharacterState.OnCooldown or CharacterState.GoingToRequest))
                Found = $"{neighbour.CharacterID} has been {state} for {MaxIdleSeconds} s.";
        }
    }
}
