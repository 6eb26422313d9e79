using System.Text.Json;
using System.Text.Json.Nodes;

namespace Fernhallow;

/// <summary>Test page that lists all commands for testers as JSON, and calls one of them with arguments.</summary>
public sealed class TestCheatComponent : Component
{
    private static readonly JsonSerializerOptions _indented = new() { WriteIndented = true };

    private IReadOnlyList<CheatMethodInfo> methodsInfo = [];

    public sealed class ExportedCheatMethodsData
    {
        public CheatMethodInfo[] methods = [];
    }

    public sealed class ImportedCheatMethodsData
    {
        public CheatMethodInvokeInfo[] methods = [];
    }

    /// <summary>The exported list. If it is null, the list is written to the log.</summary>
    public string? exportedJson { get; init; }

    /// <summary>Further calls for <see cref="InvokeMethod"/>, as JSON of <see cref="ImportedCheatMethodsData"/>.</summary>
    public string? importedJson { get; init; }

    internal static SceneObject Compose()
    {
        var test = new TestCheatComponent();
        return Ui.Container(nameof(TestCheatComponent), RectLayout.Fill(), DevUi.OperationButtons(RectLayout.Fill(),
            ("Get Methods Info", test.GetMethodsInfo), ("Invoke Method", test.InvokeMethod))).With(test);
    }

    public void GetMethodsInfo()
    {
        methodsInfo = CheatMethodInvoker.GetAllCheatMethods();
        Export();
    }

    /// <summary>Calls the first command that takes a number and a text, and then the calls in <see cref="importedJson"/>.</summary>
    public void InvokeMethod()
    {
        if (methodsInfo.Count == 0) methodsInfo = CheatMethodInvoker.GetAllCheatMethods();
        var method = methodsInfo.First(static m => m.Parameters is [{ Type: "Int32" }, { Type: "String" }]);
        var methodInvokeInfoA = CheatMethodInvoker.GetInvokeInfo(method, 130, "Hola prro");
        var methodInvokeInfoB = CheatMethodInvoker.GetInvokeInfo(method, 214341, "Tobug prro");
        Export();
        var others = RecordJson.Read<ImportedCheatMethodsData>(importedJson)?.methods ?? [];
        foreach (var call in (CheatMethodInvokeInfo[])[methodInvokeInfoA, methodInvokeInfoB, .. others]) CheatMethodInvoker.Invoke(call);
    }

    private void Export()
    {
        if (exportedJson != null) return;
        var list = RecordJson.Write(new ExportedCheatMethodsData { methods = [.. methodsInfo] });
        Log.Error(JsonNode.Parse(list)!.ToJsonString(_indented));
    }
}
