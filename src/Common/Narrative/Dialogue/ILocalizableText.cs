namespace Fernhallow;

/// <summary>A command with words that translators have to find again.</summary>
public interface ILocalizableText
{
    string StandardText { get; set; }

    /// <summary>Tells translators what it is about.</summary>
    string Description { get; }

    string StringId { get; }
}
