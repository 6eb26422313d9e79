namespace Fernhallow;

/// <summary>An activity that talks when it is tapped.</summary>
public sealed class NCharacterActivityData : NActivityData
{
    public override NRequiredActivityInfo RequiredSubclassInfo => new(typeof(NCharacterActivityData), NActivityType.Character);

    /// <summary>Name of the dialogue.</summary>
    public string flowchartId { get; init; } = "";

    /// <summary>Neighbours who take part. They can't be elsewhere meanwhile.</summary>
    public List<ZeltCharacter> characters { get; init; } = [];

    public bool HasCharacters => characters.Count > 0;

    /// <summary>Nothing else depends on it: it can stand in where somebody is missing.</summary>
    public bool CanBeBackupCharacter => characters.Count == 1 && exclusions is
    { HasTutorialMembers: false, HasOverwrittenActivities: false, HasActivityExclusions: false, HasItemsExclusions: false };

    public bool HasCharacter(ZeltCharacter character) => characters.Contains(character);

    public bool HasAnyCharacter(IEnumerable<ZeltCharacter> others) => others.Any(HasCharacter);

    public bool HasZeltCharacter(string name) => characters.Exists(c => c.NameText == name);

    public bool HasAnyZeltCharacter(IEnumerable<string> names) => names.Any(HasZeltCharacter);
}
