namespace Fernhallow;

/// <summary>A command with a text that can be exported for translators.</summary>
public interface ILocalizableText
{
    string StandardText { get; set; }

    /// <summary>Explains the text to translators.</summary>
    string Description { get; }

    string StringId { get; }
}
