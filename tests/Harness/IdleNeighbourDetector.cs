namespace Fernhallow.Tests;

/// <summary>Finds neighbours who do nothing for a long time although they don't wait for the player.</summary>
internal sealed class IdleNeighbourDetector
{
    /// <summary>Seconds of free play, without windows, questions and tutorials. The normal pause between two tasks is 5 seconds.</summary>
    private const float MaxIdleSeconds = 60;

    private readonly Dictionary<string, (CharacterState State, string Until, float Since)> _seen = [];
    private float _watched;

    /// <summary>Description of the idle neighbour, or null.</summary>
    internal string? Found { get; private set; }

    internal void Update(float seconds)
    {
        _watched += seconds;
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
