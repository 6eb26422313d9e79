/*
 * Builds a list row for one command, with a hidden panel of argument fields and an Apply button. A
 * press on the head goes to OnClickOption, which folds the row opened before and unfolds this one;
 * Apply goes to OnSave, which reads the fields and invokes the command. The open row is held in a
 * static field shared by the rows.
 */
namespace Fernhallow.DevTools;

/// <summary>A command with its arguments. One is unfolded at a time.</summary>
public sealed class MethodUIElement : Component
{
    private const float Head = 62;
    private const float Line = 48;

    private static readonly ResetAtRestart _reset = new(static () => LastPressed = null);

    /// <summary>
    /// The row that is unfolded now, or null.
    /// </summary>
    private static MethodUIElement? LastPressed;

    public required CheatMethodInfo cheat { get; init; }
    public required SceneObject ExtraPanel { get; init; }
    public required IReadOnlyList<ParameterUIElement> Parameters { get; init; }

    internal static SceneObject Compose(CheatMethodInfo method)
    {
        // Each field sits one Line below the last, in the order of the method's parameters, which
        // OnSave relies on.
        ParameterUIElement[] parameters = [
            .. method.parameters.Select(static (p, i) => ParameterUIElement.Compose(p, RectLayout.Row(1, 42, -i * Line, 16, 16)))];
        var apply = Dev.Button("Apply", null, RectLayout.At(1, 0, 130, 42, -16, 8), isMain: true);
        var extra = Ui.Area("Extra", RectLayout.Fill(top: Head), [.. parameters.Select(static p => p.Owner), apply]).Hidden();
        var row = new MethodUIElement { cheat = method, ExtraPanel = extra, Parameters = parameters };
        apply.Button().Clicked += row.OnSave;
        var head = new Button { PressDepth = 0, HoverScale = 1 };
        head.Clicked += row.OnClickOption;
        return Dev.Row(Head,
            new SceneObject("Head") { Rect = RectLayout.Row(1, Head), Components = { new Image { Tint = Color.Clear }, head } },
            Dev.Text(method.methodName, RectLayout.Row(1, 30, -6, 14, 14), 21, weight: FontWeight.Bold),
            Dev.Text(method.methodDescription, RectLayout.Row(1, 24, -34, 14, 14), 17, Dev.Faint), extra).With(row);
    }

    public void OnClickOption()
    {
        if (LastPressed == this)
        {
            CloseOption();
            return;
        }
        // The field is static and can outlive the menu, so the row in it may be gone. Closing has
        // to come before OpenOption, since CloseOption sets LastPressed to null.
        if (LastPressed.Alive()) LastPressed.CloseOption();
        OpenOption();
    }

    public void OpenOption()
    {
        LastPressed = this;
        Unfold(true);
        Reset();
    }

    public void CloseOption()
    {
        LastPressed = null;
        Unfold(false);
    }

    /// <summary>A number that is none keeps the command from being called.</summary>
    public void OnSave()
    {
        object?[] values = [.. Parameters.Select(static p => p.GetObjectValue())];
        // One null among the values is enough: nothing is called, and the fields keep what was
        // typed.
        if (values.Contains(null)) return;
        CheatMethodInvoker.Invoke(CheatMethodInvoker.GetInvokeInfo(cheat, values!));
        Reset();
    }

    private void Reset()
    {
        foreach (var parameter in Parameters) parameter.ResetValues();
    }

    private void Unfold(bool isOpen)
    {
        ExtraPanel.Active = isOpen;
        // The extra Line is for the Apply button: two arguments give 62 + 3 * 48 + 14 = 220, a
        // folded row 62.
        Owner.Rect = Owner.Rect with { Size = Owner.Rect.Size with { Y = isOpen ? Head + (Parameters.Count + 1) * Line + 14 : Head } };
    }
}
