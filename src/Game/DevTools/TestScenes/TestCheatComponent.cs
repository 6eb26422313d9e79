/*
 * Offers two developer operations that log the cheat methods as JSON and try one of them out.
 * GetMethodsInfo fetches the list from CheatMethodInvoker and keeps it in methodsInfo, and
 * InvokeMethod uses that list, fetching it first if it is empty. The two calls are logged before
 * they run, so the log shows what was asked even if a call throws.
 */
using System.Text.Json;

namespace Fernhallow.DevTools;

/// <summary>Lists all commands as a text, and calls one of them with arguments of its own.</summary>
public sealed class TestCheatComponent : Component
{
    /// <summary>
    /// IncludeFields is needed for public fields to appear, since the serializer writes only
    /// properties by default.
    /// </summary>
    private static readonly JsonSerializerOptions _indented = new() { WriteIndented = true, IncludeFields = true };

    private IReadOnlyList<CheatMethodInfo> methodsInfo = [];

    public sealed record ExportedCheatMethodsData(IReadOnlyList<CheatMethodInfo> methods);

    public sealed record ImportedCheatMethodsData(IReadOnlyList<CheatMethodInvokeInfo> methods);

    internal static SceneObject Compose()
    {
        var test = new TestCheatComponent();
        return Ui.Area(nameof(TestCheatComponent), RectLayout.Fill(), Dev.Operations(RectLayout.Fill(),
            ("Get Methods Info", test.GetMethodsInfo), ("Invoke Method", test.InvokeMethod))).With(test);
    }

    public void GetMethodsInfo()
    {
        methodsInfo = CheatMethodInvoker.GetAllCheatMethods();
        Export(new ExportedCheatMethodsData(methodsInfo));
    }

    /// <summary>Of those that take a number and a text.</summary>
    public void InvokeMethod()
    {
        if (methodsInfo.Count == 0) GetMethodsInfo();
        // First throws if no method takes exactly an Int32 followed by a String.
        var method = methodsInfo.First(static m => m.parameters is [{ type: "Int32" }, { type: "String" }]);
        var calls = new ImportedCheatMethodsData([
            CheatMethodInvoker.GetInvokeInfo(method, 130, "Hola prro"), CheatMethodInvoker.GetInvokeInfo(method, 214341, "Tobug prro")]);
        Export(calls);
        foreach (var call in calls.methods) CheatMethodInvoker.Invoke(call);
    }

    private static void Export<T>(T data) => Log.Info(JsonSerializer.Serialize(data, _indented));
}
