using System.Text;

namespace Fernhallow;

/// <summary>One line that is said, with all that belongs to it.</summary>
public sealed class SayDialogEventArgs
{
    private readonly StringBuilder forToString = new();

    public SayDialog SayDialog { get; set; } = null!; // whoever makes it sets the two
    public Writer Writer { get; set; } = null!;
    public string TextToWrite { get; set; } = "";
    public bool ClearPrevious { get; set; }
    public bool WaitForInput { get; set; }
    public bool FadeWhenDone { get; set; }
    public bool StopVoiceover { get; set; }
    public bool WaitForVO { get; set; }

    /// <summary>Name of a sound.</summary>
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
