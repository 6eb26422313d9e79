namespace Fernhallow;

/// <summary>Row of a command, with editors for its arguments.</summary>
public sealed class MethodUIElement : ExpandableRow
{
    private const float Line = 48;

    public required CheatMethodInfo cheat { get; init; }
    public required IReadOnlyList<ParameterUIElement> Parameters { get; init; }

    internal static SceneObject Compose(CheatMethodInfo method)
    {
        ParameterUIElement[] parameters = [
            .. method.Parameters.Select(static (p, i) => ParameterUIElement.Compose(p, RectLayout.Row(1, 42, -i * Line, 16, 16)))];
        var apply = DevUi.Button("Apply", null, RectLayout.At(1, 0, 130, 42, -16, 8), isMain: true);
        var row = new MethodUIElement
        {
            cheat = method, Parameters = parameters, PanelHeight = (parameters.Length + 1) * Line + 14,
            Panel = CreatePanel([.. parameters.Select(static p => p.Owner), apply]),
        };
        apply.Button().Clicked += row.OnSave;
        return row.Compose(
            DevUi.Text(method.MethodName, RectLayout.Row(1, 30, -6, 14, 14), 21, weight: FontWeight.Bold),
            DevUi.Text(method.MethodDescription, RectLayout.Row(1, 24, -34, 14, 14), 17, DevUi.DisabledTint));
    }

    public override void OpenOption()
    {
        base.OpenOption();
        OnCancel();
    }

    /// <summary>Runs the command. If an argument can't be read, shows an error instead.</summary>
    public void OnSave()
    {
        object?[] values = [.. Parameters.Select(static p => p.GetObjectValue())];
        if (values.Contains(null))
        {
            CheatsManager.TriggerResultNotification("A value can't be read");
            return;
        }
        CheatMethodInvoker.Invoke(CheatMethodInvoker.GetInvokeInfo(cheat, values!));
        OnCancel();
    }

    /// <summary>Resets the arguments.</summary>
    public void OnCancel()
    {
        foreach (var parameter in Parameters) parameter.ResetValues();
    }

    /// <summary>Saves the list of snapshots. The menu doesn't use this method, because commands can't be marked as important.</summary>
    public static void OnImportantChanged(bool value) => CheatsManager.SaveDB();
}
