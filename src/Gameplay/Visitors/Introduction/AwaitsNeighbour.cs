namespace Fernhallow;

/// <summary>Condition in a dialogue that is true until the given neighbour has been invited to the village.</summary>
public sealed class AwaitsNeighbour : ConditionCommand
{
    public string Neighbour { get; set; } = "";

    public override bool HasNeededProperties => Neighbour.Length > 0;

    public override bool Evaluate() => CharactersManager.Instance?.HasUnlockedCharacter(Neighbour) != true;
}
