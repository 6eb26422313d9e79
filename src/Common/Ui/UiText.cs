namespace Fernhallow;

/// <summary>
/// A text as it is written here, or the key of one that follows the language: <c>"12,480"</c> or <c>Ui.Key("STORE_TITLE")</c>.
/// </summary>
public readonly record struct UiText(string Text, bool IsKey = false)
{
    public static implicit operator UiText(string text) => new(text);
}
