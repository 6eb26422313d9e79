namespace Fernhallow;

/// <summary>Activity that starts a dialogue when the player taps it.</summary>
public sealed class NCharacterActivityData : NActivityData
{
    public override NRequiredActivityInfo RequiredSubclassInfo => new(typeof(NCharacterActivityData), NActivityType.Character);

    /// <summary>Name of the dialogue.</summary>
    public string flowchartId { get; init; } = "";

    /// <summary>Speakers who take part. A speaker can't take part in two activities at the same time.</summary>
    public List<ZeltCharacter> characters { get; init; } = [];

    public bool HasCharacters => characters.Count > 0;

    /// <summary>
    /// Whether the activity can replace another one whose speaker is missing. It must have a single speaker, and no conditions that concern
    /// items or other activities.
    /// </summary>
    public bool CanBeBackupCharacter => characters.Count == 1 && exclusions is
    { HasTutorialMembers: false, HasOverwrittenActivities: false, HasActivityExclusions: false, HasItemsExclusions: false };

    public bool HasCharacter(ZeltCharacter character) => characters.Contains(character);

    public bool HasAnyCharacter(IEnumerable<ZeltCharacter> others) => others.Any(HasCharacter);

    public bool HasZeltCharacter(string name) => characters.Exists(c => c.NameText == name);

    public bool HasAnyZeltCharacter(IEnumerable<string> names) => names.Any(HasZeltCharacter);
}
