namespace Fernhallow;

/// <summary>
/// A text in the UI. It is either written in the code, or the key of a text that changes with the language: <c>"12,480"</c> or
/// <c>Ui.Key("STORE_TITLE")</c>.
/// </summary>
public readonly record struct UiText(string Text, bool IsKey = false)
{
    public static implicit operator UiText(string text) => new(text);
}
