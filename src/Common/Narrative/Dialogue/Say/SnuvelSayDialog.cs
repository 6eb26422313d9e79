namespace Fernhallow;

/// <summary>The village's dialogue window. The speaker's name comes from the save, and an animated figure stands beside the text.</summary>
public sealed class SnuvelSayDialog : ZeltSayDialog
{
    public const string PlayerName = "PlayerName";

    /// <summary>The player's figure, on the right side.</summary>
    public SceneObject? mainCharacterDisplay { get; init; }

    /// <summary>Figure on the left side. It shows the speaker, unless the player's own character speaks.</summary>
    public DialogFigure? Speaker { get; init; }

    /// <summary>The ribbon behind the name. It is hidden when the speaker has no name.</summary>
    public SceneObject? Ribbon { get; init; }

    public DialogSides? Sides { get; init; }

    public override void SetCharacter(Character? character)
    {
        var isPlayer = character?.NameText == PlayerName;
        mainCharacterDisplay?.Active = isPlayer;
        if (character is ZeltCharacter { IsSaveManagerValue: true } known) known.CharacterNameText = SpeakerNames.Of(known.NameText);
        base.SetCharacter(character);
        Writer.Audio.VoiceProfile = ZeltCharacter?.VoiceProfile ?? VoiceProfile.Default;
        Speaker?.Show(isPlayer ? null : character as ZeltCharacter);
        if (isPlayer) mainCharacterDisplay?.Get<DialogFigure>()?.Show(character as ZeltCharacter);
        Sides?.Show(speakerIsRight: isPlayer);
        SetDialogSide(isPlayer ? "right" : "left");
    }

    public override void SetCharacterImage(Portrait? portrait)
    {
        base.SetCharacterImage(portrait);
        var mood = portrait?.Mood ?? "Neutral";
        Speaker?.SetMood(mood);
        mainCharacterDisplay?.Get<DialogFigure>()?.SetMood(mood);
    }

    public override void SetCharacterName(string name, Color color)
    {
        base.SetCharacterName(name, color);
        Ribbon?.Active = name.Length > 0;
    }

    /// <summary>Does nothing, so that the volume of the voice stays at its default of 1.</summary>
    public override void SetWriterVolume() { }

    protected override void OnEnabled()
    {
        if (Owner.GetAbove<Canvas>() == null) Log.Error("There is no canvas attachet to " + Owner.Name);
    }
}
