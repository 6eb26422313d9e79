namespace Fernhallow;

/// <summary>A key of the on-screen keyboard.</summary>
public sealed class KeyboardButtonKey : Component
{
    public required VirtualKeyBoard VirtualKeyBoard { get; init; }
    public required Button ButtonInteract { get; init; }
    public required Label ButtonText { get; init; }

    /// <summary>Character that the key types. '\0' for keys with another function.</summary>
    public char Char { get; private set; }

    public bool IsChar => Char is not ('\0' or ' ');

    /// <param name="act">Action of the key. Null for a key that types its character.</param>
    internal static SceneObject Compose(
        VirtualKeyBoard board, string name, string text, float width, Action? act, char character = '\0', bool isMain = false)
    {
        var made = DevUi.Button(text, null, RectLayout.Center(width, 62), isMain).Named(name);
        if (!isMain) made.Get<Image>()!.Tint = Color.White;
        var key = new KeyboardButtonKey
        {
            VirtualKeyBoard = board, ButtonInteract = made.Button(), ButtonText = made.Label(), Char = character,
        };
        made.Button().Clicked += act ?? key.Type;
        return made.With(key);
    }

    internal void SetCase(bool isCapital)
    {
        if (!IsChar) return;
        Char = isCapital ? char.ToUpperInvariant(Char) : char.ToLowerInvariant(Char);
        ButtonText.Text = Char.ToString();
    }

    private void Type() => VirtualKeyBoard.AddCharToInput(Char);
}
