namespace Fernhallow;

public class ZeltCharacter : Character
{
    /// <summary>The ribbon shows <see cref="CharacterNameText"/>, which comes from the save.</summary>
    public bool IsSaveManagerValue { get; set; }
    public string CharacterNameText { get; set; } = "";

    /// <summary>What its actor wears, unless <see cref="DressDataCollection"/> has something for the day.</summary>
    public ActorDressData? DressData { get; init; }
    public ActorDressDataCollection? DressDataCollection { get; init; }

    /// <summary>How it speaks.</summary>
    public VoiceProfile VoiceProfile { get; init; } = VoiceProfile.Default;

    /// <summary>Who is drawn beside the words; null for nobody.</summary>
    public Func<SceneObject>? Figure { get; init; }
}
