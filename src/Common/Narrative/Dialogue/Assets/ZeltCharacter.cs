namespace Fernhallow;

public class ZeltCharacter : Character
{
    /// <summary>Whether the speaker's name comes from the save. The ribbon then shows <see cref="CharacterNameText"/>.</summary>
    public bool IsSaveManagerValue { get; set; }
    public string CharacterNameText { get; set; } = "";

    /// <summary>Clothes of the speaker, unless <see cref="DressDataCollection"/> has other clothes for the date.</summary>
    public ActorDressData? DressData { get; init; }
    public ActorDressDataCollection? DressDataCollection { get; init; }

    public VoiceProfile VoiceProfile { get; init; } = VoiceProfile.Default;

    /// <summary>Creates the figure that is shown beside the text. Null for a speaker without a figure.</summary>
    public Func<SceneObject>? Figure { get; init; }
}
