using System.Text;

namespace Fernhallow;

/// <summary>One line of a dialogue, with its settings.</summary>
public sealed class SayDialogEventArgs
{
    private readonly StringBuilder forToString = new();

    public SayDialog SayDialog { get; set; } = null!; // this and the next property are always set by the dialog
    public Writer Writer { get; set; } = null!;
    public string TextToWrite { get; set; } = "";
    public bool ClearPrevious { get; set; }
    public bool WaitForInput { get; set; }
    public bool FadeWhenDone { get; set; }
    public bool StopVoiceover { get; set; }
    public bool WaitForVO { get; set; }

    /// <summary>Name of the sound with the recorded voice. Null if the line has none.</summary>
    public string? VoiceOverClip { get; set; }
    public Action? OnComplete { get; set; }

    public Character? Character => SayDialog.SpeakingCharacter;
    public Portrait? CharacterImage => SayDialog.CharacterImage;
    public string ImageSprite => CharacterImage?.Mood ?? "";
    public WriterAudio WriterAudio => Writer.Audio;

    public override string ToString() => forToString.Clear()
        .Append("Say Dialog: ").AppendLine(SayDialog.Owner.Name)
        .Append("Character: ").AppendLine(Character?.NameText)
        .Append("Character image: ").AppendLine(CharacterImage?.Name)
        .Append("Image Sprite: ").AppendLine(ImageSprite)
        .Append("Text to Write: ").AppendLine(TextToWrite)
        .Append("Voiceover Clip: ").AppendLine(VoiceOverClip)
        .ToString();
}
