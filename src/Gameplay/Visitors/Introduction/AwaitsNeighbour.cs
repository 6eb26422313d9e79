namespace Fernhallow;

/// <summary>What follows is for a village in which this neighbour doesn't live yet.</summary>
public sealed class AwaitsNeighbour : ConditionCommand
{
    public string Neighbour { get; set; } = "";

    public override bool HasNeededProperties => Neighbour.Length > 0;

    public override bool Evaluate() => CharactersManager.Instance?.HasUnlockedCharacter(Neighbour) != true;
}
